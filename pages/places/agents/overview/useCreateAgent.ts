import { useIsMutating, useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAccountId } from "../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getAgentPath } from "../agentPaths.ts"
import { generateAgentPixelAvatar } from "../avatar/generateAgentPixelAvatar.ts"
import { agentsRead } from "../reads.ts"
import { rememberUntouchedAgent, useIsUntouchedAgent } from "./untouchedAgent.ts"

const mutationKey = procedureUtils.agent.create.mutationKey()

/** Makes an agent and opens it, unless the user has gone elsewhere meanwhile. */
export function useCreateAgent() {
  const t = useTranslations("Agents")
  const { push } = useAppNavigationActions()
  const accountId = useAccountId()
  const isUntouched = useIsUntouchedAgent(accountId)
  const isCreating = useIsMutating({ mutationKey }, queryClient) > 0
  const { mutate } = useMutation(
    procedureUtils.agent.create.mutationOptions({
      onSuccess: () =>
        queryClient.invalidateQueries({ queryKey: procedureUtils.agent.list.queryKey() }),
      onError: () => toast.error(t("create_failed"))
    }),
    queryClient
  )
  /** Without a template, it begins with nothing but a picture. One that was left like that is opened again. */
  const createAgent = (templateId?: string): void => {
    // The second click of two comes before the page has drawn the first.
    if (queryClient.isMutating({ mutationKey }) > 0) return
    if (templateId !== undefined) {
      mutate({ templateId }, { onSuccess: ({ id }) => push(getAgentPath(id)) })
      return
    }
    const { queryKey } = agentsRead(procedureUtils)
    const untouched = queryClient.getQueryData(queryKey)?.find(isUntouched)
    if (untouched) {
      push(getAgentPath(untouched.id))
      return
    }
    mutate(
      { avatar: makeAvatar() },
      {
        onSuccess(agent) {
          rememberUntouchedAgent(accountId, agent)
          push(getAgentPath(agent.id))
        }
      }
    )
  }
  return { createAgent, isCreating }
}

function makeAvatar() {
  const { pixels, backgroundColor } = generateAgentPixelAvatar()
  return { type: "pixel_avatar", pixels, background_color: backgroundColor } as const
}
