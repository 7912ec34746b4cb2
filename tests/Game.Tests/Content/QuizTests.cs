/*
 * Checks how a quiz is read from its package, asked, marked and reported. Most tests build markup
 * with QuizPackages, take a question from the resulting ScolaQuiz, answer it and compare what the
 * question or quiz then says. Questions come either from GetNextQuestionInOrder, which needs no
 * set-up here, or from currentQuestion, which is used after Initialize has chosen the purpose and
 * the number to skip. The signed-in user is shared through ScolaServerManager and influences the
 * order of questions, so the test that sets it also clears it.
 */
using System.Text.Json.Nodes;
using static Pobbles.Game.Tests.QuizPackages;

namespace Pobbles.Game.Tests;

[Collection("Engine")]
public class QuizTests : EngineTest
{
    /// <summary>
    /// D is not among the offered labels: it counts as wrong and has no explanation, while the
    /// wrong but offered A brings its own.
    /// </summary>
    [Theory]
    [InlineData("B", true, "Correct!", null)]
    [InlineData("A", false, "Not quite.", "notA")]
    [InlineData("D", false, "Not quite.", null)]
    public void ChecksAChoice(string a_Answer, bool a_Correct, string a_Verdict, string? a_Explanation)
    {
        // The section title is in lower case here, yet the question must still come out as Easy.
        ScolaQuestionMC question = (ScolaQuestionMC)
            ScolaQuiz
                .CreateFromZip(Zip(("item.qti", $"<q><section title=\"la\">{Choice("1")}</section></q>")), "{1}")!
                .GetNextQuestionInOrder()!;
        Assert.False(question.CanConfirmAnswer());
        question.SetAnswer(a_Answer);
        question.ConfirmAnswers(3);
        // The first confirmation is final: this second answer and the time of 9 must leave the
        // first answer and its time of 3 unchanged.
        question.SetAnswer("B");
        question.ConfirmAnswers(9);
        Assert.Equal(
            (a_Answer, a_Correct, 3f, ScolaQuestionDifficulty.Easy),
            (question.GetAnswer(), question.areAnswersCorrect, question.time, question.difficulty)
        );
        Assert.Contains(a_Verdict, question.GetResponseMaterial()!.toString());
        // A right answer gives null here even though label B carries an explanation; that text
        // comes out as the solution below instead.
        Assert.Equal(a_Explanation, question.GetExplanationMaterial()?.Single().toString());
        Assert.Equal("becauseB", question.GetSolutionMaterials()!.Single().toString());
    }

    /// <summary>
    /// Blanks named FIB_ME_ accept their answers in either order, but one expected answer serves
    /// only once: 4|3 is right for 3 and 4, while 3|3 is wrong. With spacecommas a space may stand
    /// for the comma in 1,000; without it 1000 is wrong. Letter case does not matter.
    /// </summary>
    [Theory]
    [InlineData("FIB_1=3 FIB_2=4", "", "3|4", true)]
    [InlineData("FIB_1=3 FIB_2=4", "", "4|3", false)]
    [InlineData("FIB_ME_1=3 FIB_ME_2=4", "", "4|3", true)]
    [InlineData("FIB_ME_1=3 FIB_ME_2=4", "", "3|3", false)]
    [InlineData("FIB_1=1,000", "spacecommas=\"yes\"", "1 000", true)]
    [InlineData("FIB_1=1,000", "", "1000", false)]
    [InlineData("FIB_1=Cat", "", "cAT", true)]
    [InlineData("FIB_1=Cat", "", "", false)]
    public void ChecksBlanks(string a_Blanks, string a_Attribute, string a_Answers, bool a_Correct)
    {
        (string Id, string Answer)[] blanks =
        [
            .. a_Blanks.Split(' ').Select(a_Blank => a_Blank.Split('=')).Select(a_Pair => (a_Pair[0], a_Pair[1])),
        ];
        ScolaQuestionFIB question = (ScolaQuestionFIB)Quiz(Blanks("1", a_Attribute, blanks)).GetNextQuestionInOrder()!;
        // Pairs answers with blanks by position. An empty answer text splits into one empty
        // string, so the blank is still set, but to nothing.
        foreach (((string Id, string Answer) blank, string answer) in blanks.Zip(a_Answers.Split('|')))
            question.SetAnswer(blank.Id, answer);
        // An empty blank cannot be confirmed by the player, yet calling ConfirmAnswers regardless
        // marks it wrong instead of failing.
        Assert.Equal(a_Answers != "", question.CanConfirmAnswer());
        question.ConfirmAnswers(1);
        Assert.Equal(a_Correct, question.areAnswersCorrect);
        // The solution is linked from the condition for a right answer only, so a wrong answer
        // gets null.
        Assert.Equal(a_Correct ? "worked" : null, question.GetSolutionMaterials()?.Single().toString());
    }

    /// <summary>
    /// The widths fit 36 units a character: nine letters of elephants give 324 and maxchars 10
    /// gives 360. Shorter answers stay at 180, the width of five characters, and 1e30 stops at
    /// 3600, the width of a hundred. A maxchars that is no usable number, such as x or NaN, falls
    /// back to 180.
    /// </summary>
    [Theory]
    [InlineData("", "125", 180, TouchScreenKeyboardType.NumberPad)]
    [InlineData("", "3.25", 180, TouchScreenKeyboardType.NumbersAndPunctuation)]
    [InlineData("", "-5", 180, TouchScreenKeyboardType.Default)]
    [InlineData("", "elephants", 324, TouchScreenKeyboardType.Default)]
    [InlineData("maxchars=\"10\"", "1", 360, TouchScreenKeyboardType.Default)]
    [InlineData("maxchars=\"x\"", "1", 180, TouchScreenKeyboardType.Default)]
    [InlineData("maxchars=\"NaN\"", "1", 180, TouchScreenKeyboardType.Default)]
    [InlineData("maxchars=\"1e30\"", "1", 3600, TouchScreenKeyboardType.Default)]
    public void AFieldFitsItsAnswer(string a_Declared, string a_Answer, float a_Width, TouchScreenKeyboardType a_Keyboard)
    {
        // The replacement also reaches the closing part named #. Single below therefore shows as
        // well that this part yields no input field.
        ScolaQuestionFIB question = (ScolaQuestionFIB)
            Quiz(Blanks("1", "", ("F", a_Answer)).Replace("<render_fib>", $"<render_fib {a_Declared}>"))
                .GetNextQuestionInOrder()!;
        ScolaQuestionInputFieldMaterial field = question.questionMaterials.OfType<ScolaQuestionInputFieldMaterial>().Single();
        Assert.Equal((a_Width, a_Keyboard, "?"), (field.width, field.touchScreenKeyboardType, field.inputFormat));
    }

    /// <summary>
    /// In the expected text | parts the materials, * marks bold, / italic and ^ superscript. A
    /// space next to a tag leaves an empty material, hence The||*big, whereas x&lt;sup&gt; has no
    /// space and leaves none. A colour is repeated round each word, and a non-breaking space parts
    /// words too. Picture sizes are doubled, so 120px becomes 240, and the unreadable height abc
    /// becomes 2.
    /// </summary>
    [Theory]
    [InlineData("<mattext><![CDATA[The <b>big</b> dog]]></mattext>", "The||*big||dog")]
    [InlineData("<mattext><![CDATA[x<sup>2</sup>+1]]></mattext>", "x|^2|+1")]
    [InlineData("<mattext><![CDATA[<i>two  words</i>]]></mattext>", "|/two|/words|")]
    [InlineData("<matemtext>Note: a&#160;b</matemtext>", "*Note:|*a|*b")]
    [InlineData(
        "<mattext><![CDATA[<span style=\"color:#f00\">so red</span> no]]></mattext>",
        "<color=#f00>so</color>|<color=#f00>red</color>|no"
    )]
    [InlineData(
        "<matimage uri=\"a.png\" width=\"120px\" height=\"abc\" fractionxml=\"\" ans_fracxml=\"\"/><matvideo vdosrc=\"v\"/>",
        "a.png:240x2|[VideoURL:v]"
    )]
    public void CutsTextIntoWords(string a_Materials, string a_Expected)
    {
        // The replaced text stands in the question's own material, so the choices and their texts
        // stay as they were.
        ScolaQuestionMC question = (ScolaQuestionMC)
            Quiz(Choice("1").Replace("<mattext>Which?</mattext>", a_Materials)).GetNextQuestionInOrder()!;
        Assert.Equal(
            a_Expected,
            string.Join(
                '|',
                question.questionMaterials!.Select(a_Material =>
                    a_Material is ScolaQuestionTextMaterial text
                        ? (text.isBold ? "*" : "") + (text.isItalic ? "/" : "") + (text.isSuperscript ? "^" : "") + text.text
                        : a_Material.toString()
                )
            )
        );
    }

    /// <summary>
    /// Parts marked is_answer become question marks and the bar of a fraction becomes a slash, so 1
    /// over an answer gives 1/?. Markup without a marked part falls back to the single ? of a plain
    /// blank.
    /// </summary>
    [Theory]
    [InlineData("<math><mfrac><mn>1</mn><mrow is_answer=\"true\"><mn>2</mn></mrow></mfrac></math>", "1/?")]
    [InlineData(
        "<math><mrow is_answer=\"true\"/><mfrac><mrow is_answer=\"true\"/><mrow is_answer=\"true\"/></mfrac></math>",
        "?/?/?"
    )]
    [InlineData("<math><mn>2</mn></math>", "?")]
    public void AFractionIsTypedIntoATemplate(string a_MathML, string a_Format)
    {
        // The text ends with the closing tags and the opening # part that it replaces, which puts
        // the picture inside the first blank's material. The MathML is escaped because its quotes
        // would otherwise end the attribute.
        string image =
            $"<matimage uri=\"\" width=\"1px\" height=\"1px\" fractionxml=\"\" ans_fracxml=\"{Uri.EscapeDataString(a_MathML)}\"/></material></render_fib></response_str><response_str ident=\"#\">";
        // The searched text contains a line break and must match what Blanks emits exactly. If it
        // did not, Replace would change nothing and the format would be ?, which only the third
        // case expects.
        ScolaQuestionFIB question = (ScolaQuestionFIB)
            Quiz(
                    Blanks("1", "", ("F", "1"))
                        .Replace("</material></render_fib></response_str>\n<response_str ident=\"#\">", image)
                )
                .GetNextQuestionInOrder()!;
        Assert.Equal(a_Format, question.questionMaterials.OfType<ScolaQuestionInputFieldMaterial>().Single().inputFormat);
    }

    /// <summary>
    /// Broken archives, unclosed XML, a section without a title and items without usable content
    /// must all surface as InvalidDataException, so that a caller has one type to catch. A package
    /// without an item file is a different case and gives null.
    /// </summary>
    [Theory]
    [InlineData("not a zip")]
    [InlineData("<q><section title=\"LA\">")]
    [InlineData("<q><section/></q>")]
    [InlineData("<q><section title=\"LA\"><item ident=\"1\"><presentation/></item></section></q>")]
    [InlineData(
        "<q><section title=\"LA\"><item ident=\"1\"><presentation><response_str ident=\"F\"/></presentation></item></section></q>"
    )]
    [InlineData(
        "<q><section title=\"LA\"><item ident=\"1\"><presentation><response_lid ident=\"R\"/></presentation></item></section></q>"
    )]
    public void AnUnreadablePackageIsOneKindOfError(string a_Items)
    {
        // The text "not a zip" is only a marker for three bytes that form no archive; the other
        // cases are well-formed archives with bad content.
        byte[] package = a_Items == "not a zip" ? [1, 2, 3] : Zip(("item.qti", a_Items));
        Assert.Throws<InvalidDataException>(() => ScolaQuiz.CreateFromZip(package, "{1}"));
    }

    [Fact]
    public void EndlesslyNestedElementsAreAnError()
    {
        // Reading this by plain recursion could exhaust the stack, which ends the whole process in
        // .NET and cannot be caught, so the depth has to be refused with an ordinary exception.
        string nested = string.Concat(Enumerable.Repeat("<b>", 100_000)) + string.Concat(Enumerable.Repeat("</b>", 100_000));
        Assert.Throws<InvalidDataException>(() => Quiz(Blanks("1", "", ("F", nested))));
    }

    [Fact]
    public void FindsItsItemFileAndItsPictures()
    {
        // The second item has an empty render_choice and is dropped quietly. Without the
        // render_choice element the same item would make the package unreadable.
        string item =
            $"<q><section title=\"Extra\">{Choice("1")}<item ident=\"2\"><presentation><response_lid ident=\"R\"><render_choice/></response_lid></presentation></item></section></q>";
        byte[] picture = Convert.FromBase64String(
            "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=="
        );
        // Both entries lie in a folder named quiz, so the item file must be found below the root
        // and the picture by its path relative to that folder.
        ScolaQuiz quiz = ScolaQuiz.CreateFromZip(ZipWith("quiz/images/cat.png", picture, "quiz/item.qti", item), "{1}")!;
        quiz.Initialize(ScolaContentAccessType.Tutorial, 0);
        // The question without choices is dropped, because it could not be answered.
        Assert.Equal((1, "item.qti/"), (quiz.numQuestionsToAnswer, quiz.url));
        Assert.NotNull(quiz.GetImage("images/cat.png"));
        // This picture is not in the package; asking for it twice must give the same result.
        Assert.Same(quiz.GetImage("images/cat2.png"), quiz.GetImage("images/cat2.png"));
        Assert.Null(quiz.GetImage("x"));
        // Part of an entry's name must not match: the package holds item.qti, not item.qt.
        Assert.Null(quiz.GetImage("item.qt"));
        // A package without an item file, whether it holds other entries or none, gives null and
        // no exception.
        Assert.Null(ScolaQuiz.CreateFromZip(Zip(("readme", "")), "{1}"));
        Assert.Null(ScolaQuiz.CreateFromZip(Zip(), "{1}"));
    }

    /// <summary>
    /// Packs raw bytes next to a text, which Zip cannot do because it writes its entries as text.
    /// </summary>
    static byte[] ZipWith(string a_Picture, byte[] a_Bytes, string a_Name, string a_Text)
    {
        using MemoryStream package = new();
        using (System.IO.Compression.ZipArchive archive = new(package, System.IO.Compression.ZipArchiveMode.Create))
        {
            // The picture's entry is closed before the item's is created, as an archive being
            // created allows one open entry at a time.
            using (Stream file = archive.CreateEntry(a_Picture).Open())
                file.Write(a_Bytes);
            using StreamWriter item = new(archive.CreateEntry(a_Name).Open());
            item.Write(a_Text);
        }
        return package.ToArray();
    }

    /// <summary>
    /// An activity asks what is left after the skipped ones: 10 less 2 gives 8, starting at
    /// question 3. Skipping 5 of 2 leaves none, and -1 counts as 0. ProfessorZuv stops at 15.
    /// Training asks 3 of 7 questions from a single section. A ZippyChallenge skips within its
    /// shuffled order: 3124 less its first question starts at 1.
    /// </summary>
    [Theory]
    [InlineData(ScolaContentAccessType.TrainFlimbo, 7, 0, 3, null)]
    [InlineData(ScolaContentAccessType.TrainFlimbo, 2, 0, 1, null)]
    [InlineData(ScolaContentAccessType.TrainFlimbo, 0, 0, 0, null)]
    [InlineData(ScolaContentAccessType.ProfessorZuv, 20, 0, 15, null)]
    [InlineData(ScolaContentAccessType.LearningActivity, 10, 2, 8, "3")]
    [InlineData(ScolaContentAccessType.LearningActivity, 2, 5, 0, null)]
    [InlineData(ScolaContentAccessType.LearningActivity, 2, -1, 2, "1")]
    [InlineData(ScolaContentAccessType.ZippyChallenge, 4, 1, 3, "1")]
    public void AsksAsManyQuestionsAsItsPurposeNeeds(
        ScolaContentAccessType a_Purpose,
        int a_Questions,
        int a_Skipped,
        int a_Asked,
        string? a_First
    )
    {
        ScolaQuiz quiz = Quiz(string.Concat(Enumerable.Range(1, a_Questions).Select(a_Number => Choice($"{a_Number}"))));
        quiz.Initialize(a_Purpose, a_Skipped);
        Assert.Equal(a_Asked, quiz.numQuestionsToAnswer);
        // With nothing to ask there is no current question, which is also how Play knows where to
        // stop.
        Assert.Equal(a_Asked == 0, quiz.currentQuestion == null);
        if (a_First != null)
            Assert.Equal(a_First, quiz.currentQuestion!.identifier);
    }

    /// <summary>
    /// The shuffle depends on the user's name and the number of questions and is repeatable, so
    /// exact orders can be expected. The name -- gives the same order as no user at all.
    /// </summary>
    [Theory]
    [InlineData(null, 4, "3124")]
    [InlineData(null, 6, "145236")]
    [InlineData("--", 4, "3124")]
    [InlineData("ä_", 4, "4321")]
    public void EachChildHasAnOrderOfItsOwn(string? a_User, int a_Questions, string a_Order)
    {
        // The user must be set before Initialize, since the order compared below is that of the
        // initialized quiz.
        ScolaServerManager.SetCurrentUser(a_User == null ? null : new(a_User, "", "", "", "", ScolaUserType.child));
        ScolaQuiz quiz = Quiz(string.Concat(Enumerable.Range(1, a_Questions).Select(a_Number => Choice($"{a_Number}"))));
        quiz.Initialize(ScolaContentAccessType.ZippyChallenge, 0);
        Assert.Equal(a_Order, Play(quiz, "B"));
        // The user outlives the quiz, and other tests expect the order that applies when nobody is
        // signed in.
        ScolaServerManager.SetCurrentUser(null);
    }

    /// <summary>
    /// Plays the quiz to its end and returns the identifiers in the order asked. The answers are
    /// used in turn and start again when they run out, so a single "B" answers everything rightly.
    /// It also stops at a question that is not multiple choice.
    /// </summary>
    static string Play(ScolaQuiz a_Quiz, params string[] a_Answers)
    {
        string order = "";
        for (int index = 0; a_Quiz.currentQuestion is ScolaQuestionMC question; index++)
        {
            order += question.identifier;
            question.SetAnswer(a_Answers[index % a_Answers.Length]);
            // Confirming comes before moving on, because the result can decide which question
            // follows.
            a_Quiz.ConfirmAnswer(question, 10.5f);
            a_Quiz.NextQuestion();
        }
        return order;
    }

    /// <summary>
    /// Identifiers start with the first letter of their section. M1 is right and leads up to H1;
    /// wrong answers then lead down through M2 to L1. L2 follows, as nothing lower exists, and H2
    /// comes last because it is the only one left.
    /// </summary>
    [Fact]
    public void TrainingFollowsHowWellTheChildDoes()
    {
        string[] sections = ["LA", "MA", "HA"];
        string item =
            $"<q>{string.Concat(sections.Select(a_Title => $"<section title=\"{a_Title}\">{Choice(a_Title[0] + "1")}{Choice(a_Title[0] + "2")}</section>"))}</q>";
        ScolaQuiz quiz = ScolaQuiz.CreateFromZip(Zip(("item.qti", item)), "{1}")!;
        quiz.Initialize(ScolaContentAccessType.TrainFlimbo, 0);
        Assert.Equal("M1H1M2L1L2H2", Play(quiz, "B", "A", "A", "A", "A", "B"));
    }

    /// <summary>
    /// An attempt stored without answers still counts as answered, so question 1 is listed and the
    /// next one in order is 3.
    /// </summary>
    [Fact]
    public void AStoredAttemptIsReviewed()
    {
        ScolaQuiz quiz = Quiz(Choice("1") + Blanks("2", "", ("F", "3")) + Choice("3"));
        ScolaQuestionResponseCondition Stored(params (string, string)[] a_Answers) =>
            new("", null, null, 0, a_Answers.ToDictionary());
        quiz.InjectQuestionResponseData(
            new Dictionary<string, ScolaQuestionResponseCondition> { ["1"] = Stored(), ["2"] = Stored(("F", "4")) }
        );
        Assert.Equal(["1", "2"], quiz.GetAnsweredQuestions().Select(a_Question => a_Question.identifier));
        // Question 2 expects 3 and the stored answer is 4, hence no score.
        Assert.Equal(0, quiz.GetAnsweredQuestions()[1].score);
        Assert.Equal("3", quiz.GetNextQuestionInOrder()!.identifier);
    }

    [Fact]
    public void TellsTheLearningServerWhatHappened()
    {
        ScolaQuiz quiz = Quiz(Choice("1") + Blanks("2", "", ("F", "3")));
        // Skipping one question makes the fill-in question the current one, as an activity keeps
        // the order of the package.
        quiz.Initialize(ScolaContentAccessType.LearningActivity, 1);
        ScolaQuestionFIB question = (ScolaQuestionFIB)quiz.currentQuestion!;
        // The answer holds a double quote, a backslash and a single quote, which is awkward
        // because the response is a JSON-like text inside a JSON string.
        question.SetAnswer("F", "a \"\\ 'b");
        quiz.ConfirmAnswer(question, 3725.25f);

        JsonNode one = JsonNode.Parse(quiz.CreateTinCanVALOQuestionJsonString("me", question))!;
        // After the outer JSON is parsed, single quotes still stand for double ones and the
        // backslash is still doubled. Count and total are 2, so the skipped question is included.
        Assert.Equal(
            "[{'item':'2','text':'a '\\\\ 'b','score':'0','response':'F','seconds':'3725.25','count':'2','total':'2'}]",
            (string?)one["result"]!["response"]
        );
        // The duration is 3725.25 seconds split up: 3600 make one hour, 120 make two minutes and
        // 5.25 remain.
        Assert.Equal(
            ("PT1H2M5.25S", 1, 1),
            ((string?)one["result"]!["duration"], (int)one["result"]!["score"]!["raw"]!, (int)one["result"]!["score"]!["max"]!)
        );
        Assert.Equal("me", (string?)one["actor"]!["account"]!["name"]);

        JsonNode whole = JsonNode.Parse(quiz.CreateTinCanJsonString("me"))!;
        // The statement on the whole quiz separates its members with a comma and a space and has
        // no count or total.
        Assert.Equal(
            "[{'item':'2', 'text':'a '\\\\ 'b', 'score':'0', 'response':'F', 'seconds':'3725.25'}]",
            (string?)whole["result"]!["response"]
        );
        Assert.Equal((0, 1), ((int)whole["result"]!["score"]!["raw"]!, (int)whole["result"]!["score"]!["max"]!));
        // The braces round the package's identifier are left out of the address.
        Assert.EndsWith("/expapi/activities/Q-1", (string?)whole["object"]!["id"]);
        // A quiz without questions or identifier must still give a statement, with a duration of
        // zero written out in full.
        Assert.Equal(
            "PT0H0M0S",
            (string?)JsonNode.Parse(Quiz("", a_Id: "").CreateTinCanJsonString("me"))!["result"]!["duration"]
        );
    }

    /// <summary>Checks the statement's members against xAPI 1.0.1.</summary>
    [Theory]
    [InlineData("A", 0f)]
    [InlineData("B", .00001f)]
    [InlineData("B", 120.00001f)]
    [InlineData("\"\\\n", 90000.5f)]
    public void AnyStoreTakesTheStatements(string a_Answer, float a_Seconds)
    {
        ScolaQuiz quiz = Quiz(Choice("1"));
        quiz.Initialize(ScolaContentAccessType.LearningActivity, 0);
        ScolaQuestionMC question = (ScolaQuestionMC)quiz.currentQuestion!;
        question.SetAnswer(a_Answer);
        quiz.ConfirmAnswer(question, a_Seconds);
        // Both kinds of statement must obey the same rules, so one set of checks serves for both.
        foreach (
            string text in new[] { quiz.CreateTinCanJsonString("me"), quiz.CreateTinCanVALOQuestionJsonString("me", question) }
        )
        {
            // Parsing is a check in itself: the answer made of a quote, a backslash and a line
            // break breaks the JSON unless it is escaped.
            JsonNode statement = JsonNode.Parse(text)!;
            (JsonNode actor, JsonNode activity, JsonNode result) = (
                statement["actor"]!,
                statement["object"]!,
                statement["result"]!
            );
            Assert.Equal(
                ("Agent", "me", "Activity"),
                ((string?)actor["objectType"], (string?)actor["account"]!["name"], (string?)activity["objectType"])
            );
            Assert.All(
                [
                    (string?)actor["account"]!["homePage"],
                    (string?)statement["verb"]!["id"],
                    (string?)activity["id"],
                    activity["definition"]!["extensions"]!.AsObject().Single().Key,
                ],
                a_Address => Assert.True(Uri.IsWellFormedUriString(a_Address, UriKind.Absolute), a_Address)
            );
            (int raw, int min, int max) = (
                (int)result["score"]!["raw"]!,
                (int)result["score"]!["min"]!,
                (int)result["score"]!["max"]!
            );
            // Success and completion are expected even for the wrong answer A; only the range of
            // the score is checked, not its value.
            Assert.True(min < max && min <= raw && raw <= max && (bool)result["success"]! && (bool)result["completion"]!);
            // A duration may not use exponents, which is how .00001 would be printed by default;
            // 120.00001 leaves such a tiny rest after two minutes. 90000.5 seconds are 25 hours
            // and a half second, so the hours pass a full day.
            Assert.Equal(a_Seconds, System.Xml.XmlConvert.ToTimeSpan((string)result["duration"]!).TotalSeconds, .001);
        }
    }
}
