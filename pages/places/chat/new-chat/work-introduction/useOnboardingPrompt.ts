/*
 * Watches the address for the onboarding parameter and looks for the matching suggestion among
 * those given. Once both are there, it waits frame by frame for the composer, hands the suggestion
 * over and then clears the parameter from the address.
 */
import { useEffect, useEffectEvent } from "react"
import { PRODUCT_TYPES } from "#shared/records/chat/kinds.ts"
import type { PromptSuggestion } from "#shared/service/chat.ts"
import {
  getProductChatRoute,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../../service/navigation/index.ts"
import { useChatInput } from "../../../../talk/composer/index.ts"
import {
  buildWorkOnboardingPromptSuggestionText,
  OSKA_WORK_ONBOARDING_SKILL_INLINE_SYNTAX,
  WORK_ONBOARDING_PROMPT_SUGGESTION_SEARCH_PARAM_VALUE,
  WORK_PROMPT_SUGGESTION_SEARCH_PARAM
} from "./workOnboarding.ts"

/** Puts the suggestion for newcomers into the composer when the address asks for it. */
export function useOnboardingPrompt(
  suggestions: readonly PromptSuggestion[],
  take: (suggestion: PromptSuggestion) => void
): void {
  const isAsked = useAppNavigationSelector(
    ({ queryString }) =>
      new URLSearchParams(queryString).get(WORK_PROMPT_SUGGESTION_SEARCH_PARAM) ===
      WORK_ONBOARDING_PROMPT_SUGGESTION_SEARCH_PARAM_VALUE
  )
  // A slug of getting-started matches, because the constant carries the slash.
  const suggestion = suggestions.find(
    ({ skill }) => skill && `/${skill.slug}` === OSKA_WORK_ONBOARDING_SKILL_INLINE_SYNTAX
  )
  const input = useChatInput()
  const { replace } = useAppNavigationActions()
  // As an effect event it calls the latest take without being a dependency, so a new take on each
  // drawing does not restart the wait.
  const takeOnboarding = useEffectEvent((onboarding: PromptSuggestion) => {
    const { content } = onboarding
    take({ ...onboarding, content: buildWorkOnboardingPromptSuggestionText(content) })
    // Coming back must not write it again.
    replace(getProductChatRoute(PRODUCT_TYPES.WORK))
  })
  useEffect(() => {
    if (!isAsked || !suggestion) return undefined
    const takeOnceThere = (): void => {
      // The composer comes a little later than the page.
      if (input.current) takeOnboarding(suggestion)
      else frame = requestAnimationFrame(takeOnceThere)
    }
    // Each retry stores its own frame here, so the cleanup cancels whichever one is pending.
    let frame = requestAnimationFrame(takeOnceThere)
    return () => cancelAnimationFrame(frame)
  }, [input, isAsked, suggestion])
}
