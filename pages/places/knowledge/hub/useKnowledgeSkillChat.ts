/*
 * Sends a prompt as the first message of a new work chat, with one skill taken from the list of
 * skills. The skill has to be found before anything can start, which the caller sees as isReady. A
 * start fills the composer's defaults, turns them into a payload, hands it to the conversation and
 * moves to the chat's route while the answer is still on its way.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { PRODUCT_TYPES } from "#shared/records/chat/index.ts"
import { reportNewChatStarted } from "../../../parts/chat-lists/index.ts"
import { getProductChatRoute, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import {
  FORM_DEFAULT_VALUES,
  getNewChatComposerDefaults,
  toRegistrySkill
} from "../../../talk/composer/index.ts"
import {
  convertChatInputToSubmitPayload,
  getChatConversation
} from "../../../talk/conversation/index.ts"

/**
 * onStart runs before anything is sent, onSuccess only after the conversation has answered with a
 * truthy value.
 */
export interface KnowledgeSkillChatOptions {
  readonly skillId: string
  readonly onStart?: () => void
  /** The service has taken the question. */
  readonly onSuccess?: () => void
}

/** Begins a work chat in which a skill writes the knowledge. */
export function useKnowledgeSkillChat({ skillId, onStart, onSuccess }: KnowledgeSkillChatOptions) {
  const { push } = useAppNavigationActions()
  const [isLoading, setIsLoading] = useState(false)
  const { data } = useQuery(
    procedureUtils.skills.list.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  // Undefined while the list is loading, and also when no skill in it has this id. In both cases
  // start returns without doing anything.
  const skill = data?.data.flatMap(toRegistrySkill).find((known) => known.skillId === skillId)
  const start = async (prompt: string, features: readonly string[]): Promise<void> => {
    if (!skill || isLoading) return
    setIsLoading(true)
    onStart?.()
    // What has not got through from another new chat is put aside.
    reportNewChatStarted()
    const productType = PRODUCT_TYPES.WORK
    const { inputDefaultValue } = getNewChatComposerDefaults({ skill, draft: prompt })
    // Each feature becomes a tool that is switched on: ["a", "b"] gives { a: true, b: true }.
    // Coming after the spread, message and tools replace the form's defaults of the same name.
    const payload = convertChatInputToSubmitPayload(
      {
        ...FORM_DEFAULT_VALUES,
        message: inputDefaultValue?.richInput ?? [],
        tools: Object.fromEntries(features.map((feature) => [feature, true]))
      },
      { productType }
    )
    // The promise is kept, not awaited, so that the chat's page opens at once instead of after the
    // answer.
    const isTaken = getChatConversation({ productType }).append(payload)
    // The page of the chat shows how it goes on.
    push(getProductChatRoute(productType))
    if (await isTaken) onSuccess?.()
    setIsLoading(false)
  }
  return { isReady: skill !== undefined, isLoading, start }
}
