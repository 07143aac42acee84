/*
 * Guards the compaction request and reports on it. The menu action and the slash command both go
 * through `compact`, so each attempt meets the same checks, and refusals and failures are told by
 * toast.
 */
import { useMemo } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { getCompactBlocker, type CompactCommand, type CompactState } from "./compactCommand.ts"
import { useCompactSession, useIsCompactingSession } from "./useCompactSession.ts"

/** Summarises the conversation of an open session, from its menu, by command, or behind "/". */
export function useCompactAction({
  sessionId,
  isInCloud,
  state
}: {
  readonly sessionId: string
  /** The cloud can't summarise yet. */
  readonly isInCloud: boolean
  readonly state: CompactState
}) {
  const t = useTranslations("Code.composer.compact")
  const isCompacting = useIsCompactingSession(sessionId)
  const { mutateAsync } = useCompactSession()
  const blocker = getCompactBlocker(state)
  /** Tells whether it was done. */
  const compact = useSivoStableCallback(
    (command: CompactCommand = {}): false | Promise<boolean> => {
      // A refusal returns plain false at once; only a request that was really made gives a
      // promise.
      if (isInCloud) {
        toast.info(t("not_in_cloud"))
        return false
      }
      // A blocker is named before a compaction under way, if both hold.
      if (isCompacting || blocker) {
        toast.info(blocker ? t(`blockers.${blocker}`) : t("running"))
        return false
      }
      // The rejection is turned into false, so callers need no catch of their own.
      return mutateAsync({ sessionId, ...command }).then(
        () => true,
        (error: unknown) => {
          logFailure("A session could not be compacted", { error })
          toast.error(t("failed"))
          return false
        }
      )
    }
  )
  // Takes no arguments, so nothing a menu passes along can end up as the command.
  const runCommand = useSivoStableCallback(() => void compact())
  const action = useMemo(
    () => ({ isReady: blocker === null && !isCompacting, onCompact: runCommand }),
    [blocker, isCompacting, runCommand]
  )
  return { isCompacting, compact, runCommand, action }
}
