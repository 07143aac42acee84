/*
 * Lists prompts that one can start from in a new work chat, and puts the chosen one into the
 * composer. The service is asked only for a work chat; other chats get the introduction to work in
 * this place. A click and the onboarding hook share one function for taking a suggestion, so both
 * follow the same rule on what is replaced.
 */
import { useQuery } from "@tanstack/react-query"
import { useRef } from "react"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import type { PromptSuggestion } from "#shared/service/chat.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import { useChat } from "../../../talk/conversation/index.ts"
import { buildWorkPromptSuggestionMessage } from "./buildWorkPromptSuggestionMessage.ts"
import { useOnboardingPrompt } from "./work-introduction/useOnboardingPrompt.ts"
import { WorkTabIntroductionController } from "./work-introduction/WorkTabIntroductionController.tsx"

/** What one could ask, for those who look for a beginning. */
export function NewChatSuggestions() {
  const t = useTranslations("Chat.page")
  const isWork = useChat().productType === PRODUCT_TYPES.WORK
  // With an infinite stale time a list that has been loaded is not fetched again just because this
  // is mounted anew.
  const { data } = useQuery(
    procedureUtils.chat.promptSuggestions.queryOptions(undefined, {
      enabled: isWork,
      staleTime: Infinity
    }),
    queryClient
  )
  // The chat's page stays for a moment when the introduction leads on to work, and knows them, too.
  const suggestions = (isWork && data) || []
  const take = useTakeSuggestion()
  useOnboardingPrompt(suggestions, take)
  if (!isWork) return <WorkTabIntroductionController />
  if (suggestions.length === 0) return null
  return (
    <ul
      aria-label={t("suggestions")}
      className="mx-auto mt-4 flex w-full max-w-[calc(var(--measure)+2*var(--hang)+32px)] flex-col px-4"
    >
      {suggestions.map((suggestion) => (
        <li key={suggestion.title}>
          <button
            type="button"
            title={suggestion.content}
            onClick={() => take(suggestion)}
            className="flex w-full rounded-control px-hang py-1.25 text-ui-sm text-muted transition-colors hover:bg-state-hover hover:text-default"
          >
            <span className="truncate">{suggestion.title}</span>
          </button>
        </li>
      ))}
    </ul>
  )
}

/** What people have written stays before it. Another suggestion that nobody has touched goes. */
function useTakeSuggestion(): (suggestion: PromptSuggestion) => void {
  const input = useChatInput()
  // The message as it stood right after a suggestion replaced it, serialized. Null matches no
  // message.
  const taken = useRef<string | null>(null)
  return (suggestion) => {
    const composer = input.current
    if (!composer) return
    const { content } = suggestion
    const message = buildWorkPromptSuggestionMessage({ content, suggestion })
    // An empty or blank message counts as untouched, but a chip alone counts as written, since
    // only text runs can be blank.
    const written = composer.getValues().message
    const isReplaced =
      JSON.stringify(written) === taken.current ||
      written.every((run) => run.type === "text" && !run.content.trim())
    composer.setValues({
      message: isReplaced ? message : [...written, { type: "text", content: "\n\n" }, ...message]
    })
    // Read back from the composer, because the comparison next time is with what it returns, not
    // with what it was given. After appending nothing is remembered, so the next suggestion is
    // appended as well.
    taken.current = isReplaced ? JSON.stringify(composer.getValues().message) : null
    composer.focus()
  }
}
