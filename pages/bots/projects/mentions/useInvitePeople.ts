/*
 * Sends invitations and keeps track of whether one is on its way. A failure is reported to the
 * user here and comes back as false, so callers need no catch of their own.
 */
import { useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useOnWriteFailed, useProjectsClient } from "../client/ProjectsClientProvider.tsx"
import { useSayNotAdded } from "../client/useProjects.ts"

/** Brings people into a project. `invite` tells whether the service has heard of it. */
export function useInvitePeople(projectId: string) {
  const t = useTranslations("Bots.projects")
  const client = useProjectsClient()
  const sayNotAdded = useSayNotAdded()
  const onWriteFailed = useOnWriteFailed()
  const [isPending, setIsPending] = useState(false)
  const invite = async (personIds: readonly string[]): Promise<boolean> => {
    setIsPending(true)
    try {
      const { notAdded } = await client.addMembers(projectId, personIds)
      sayNotAdded(notAdded)
      // True even if some people were not added; those have just been reported separately.
      return true
    } catch {
      onWriteFailed(t("invite_failed"))
      return false
    } finally {
      setIsPending(false)
    }
  }
  return { invite, isPending }
}
