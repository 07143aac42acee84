import { useIsMutating, useMutation } from "@tanstack/react-query"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getAgentPath } from "../agentPaths.ts"
import { generateAgentPixelAvatar } from "../avatar/generateAgentPixelAvatar.ts"

const mutationKey = procedureUtils.agent.create.mutationKey()

/** Makes an agent and opens it, unless the user has gone elsewhere meanwhile. */
export function useCreateAgent() {
  const t = useTranslations("Agents")
  const { push } = useAppNavigationActions()
  const isCreating = useIsMutating({ mutationKey }, queryClient) > 0
  const { mutate } = useMutation(
    procedureUtils.agent.create.mutationOptions({
      onSuccess: () =>
        queryClient.invalidateQueries({ queryKey: procedureUtils.agent.list.queryKey() }),
      onError: () => toast.error(t("create_failed"))
    }),
    queryClient
  )
  /** Without a template, it begins with nothing but a picture. */
  const createAgent = (templateId?: string): void => {
    // The second click of two comes before the page has drawn the first.
    if (queryClient.isMutating({ mutationKey }) > 0) return
    mutate(templateId === undefined ? { avatar: makeAvatar() } : { templateId }, {
      onSuccess: ({ id }) => push(getAgentPath(id))
    })
  }
  return { createAgent, isCreating }
}

function makeAvatar() {
  const { pixels, backgroundColor } = generateAgentPixelAvatar()
  return { type: "pixel_avatar", pixels, background_color: backgroundColor } as const
}
