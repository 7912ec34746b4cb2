/*
 * Gathers the settings of quizzes and intervention videos: file extensions, rewards, question
 * counts, timing and input field sizes. The extensions include their dot, so they are appended to
 * a bare file name.
 */
namespace Pobbles.Game;

public static partial class Constants
{
    public const string QUIZ_BUNDLE_FILE_EXTENSION = ".zip";
    public const string GUIDED_LEARNING_FILE_EXTENSION = ".xml";
    public const string INTERVENTION_VIDEO_FILE_EXTENSION = ".mp4";
    public const float QUIZ_TEXTURE_SIZE_SCALAR = 2;
    public static readonly bool QUIZ_TIMER_ENABLED = false;
    /// <summary>
    /// At these rates, five correct answers come to 125 XP, 5 wisdom and no gold.
    /// </summary>
    public const int QUIZ_XP_REWARD_PER_CORRECT_ANSWER = 25;
    public const int QUIZ_WISDOM_REWARD_PER_CORRECT_ANSWER = 1;
    public const int QUIZ_GOLD_REWARD_PER_CORRECT_ANSWER = 0;
    /// <summary>
    /// One video matches the XP of one correct answer but gives twice its wisdom.
    /// </summary>
    public const int QUIZ_XP_REWARD_INTERVENTION_VIDEO = 25;
    public const int QUIZ_WISDOM_REWARD_INTERVENTION_VIDEO = 2;
    public const int QUIZ_XP_TIMER_BONUS = 10;
    public const int QUIZ_GOLD_VIEWING_SOLUTION = 300;
    public const float QUIZ_TIME_PER_QUESTION = 120;
    public const int NUM_QUIZ_QUESTIONS_TO_ANSWER_TRAIN_FLIMBO = 5;
    public const int NUM_QUIZ_QUESTIONS_TO_ANSWER_TUTORIAL = 5;
    public const int NUM_QUIZ_QUESTIONS_TO_ANSWER_PROF_ZUV = 15;
    public static readonly bool QUIZ_SCROLL_WHEN_INPUT_BOXES_SELECTED = false;
    public static readonly bool FORCE_DRILL_AND_PRACTICE_MODE_WHEN_IN_STUDY_MODE = true;
    /// <summary>
    /// Equals five characters at the width below: 5 * 36 = 180.
    /// </summary>
    public const float QUIZ_INPUT_FIELD_DEFAULT_WIDTH = 180;
    public const float QUIZ_INPUT_FIELD_DEFAULT_CHARACTER_WIDTH = 36;
    public const float INTERVENTION_VIDEO_INTRO_SCREEN_DURATION = 5;
    public static readonly bool ALLOW_VIDEO_SOLUTION_DISPLAY = true;
}
