/** In the address of a new work chat: names a suggestion that the composer begins with. */
export const WORK_PROMPT_SUGGESTION_SEARCH_PARAM = "suggestion"
export const WORK_ONBOARDING_PROMPT_SUGGESTION_SEARCH_PARAM_VALUE = "onboarding"

/** Calls the skill that shows newcomers around. */
export const OSKA_WORK_ONBOARDING_SKILL_INLINE_SYNTAX = "/getting-started"

/** The text with the call of the skill, once. */
export function buildWorkOnboardingPromptSuggestionText(text: string): string {
  if (text.includes(OSKA_WORK_ONBOARDING_SKILL_INLINE_SYNTAX)) return text
  const space = text === "" || text.startsWith(" ") ? "" : " "
  return OSKA_WORK_ONBOARDING_SKILL_INLINE_SYNTAX + space + text
}
