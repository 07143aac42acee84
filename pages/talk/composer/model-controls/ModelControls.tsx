/*
 * Chooses between the model dropdown of work chats and the mode dropdown of all others.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import { PRODUCT_TYPES, type ProductType } from "#shared/records/chat/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { ChatInputModeDropdown } from "./ChatInputModeDropdown.tsx"
import { WorkModelControl } from "./WorkModelControl.tsx"

/** For the bar of a chat's composer: how the answer is made. */
export function ModelControls({ productType }: { readonly productType: ProductType }) {
  const isWork = productType === PRODUCT_TYPES.WORK
  // With skipToken no request is sent outside work chats. Until an answer comes, configs is empty
  // and WorkModelControl draws nothing.
  const { data: configs = [] } = useQuery(
    procedureUtils.chatWork.modelConfigs.queryOptions(isWork ? undefined : skipToken, {
      staleTime: Infinity
    }),
    queryClient
  )
  return isWork ? <WorkModelControl configs={configs} /> : <ChatInputModeDropdown />
}
