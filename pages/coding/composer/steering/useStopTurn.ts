/*
 * Tells whether the running turn is being stopped and offers the callback that stops it. The
 * callback starts the interrupt through the session's actions, and the hook learns of it by
 * counting the interrupt mutations under way for this session in the shared query client. After
 * each change a layout effect passes that to updateStoppedTurn, which remembers the turn by
 * session outside the component, and keeps the id it gives back.
 */
import { useIsMutating } from "@tanstack/react-query"
import { useLayoutEffect, useRef, useState } from "react"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import type { CodeSessionActions } from "../../session/index.ts"
import { updateStoppedTurn } from "./updateStoppedTurn.ts"

export interface StopTurnOptions {
  readonly sessionId: string
  readonly activeTurn: CodeSessionState["activeTurn"]
  readonly actions: Pick<CodeSessionActions, "interrupt">
}

/** Ends the turn that runs. The next one can be stopped, too, while the answer is still on its way. */
export function useStopTurn({ sessionId, activeTurn, actions }: StopTurnOptions) {
  const t = useTranslations("Code.composer")
  const isInterruptPending =
    useIsMutating(
      {
        mutationKey: codeTrpcKeys.sessions.interrupt.mutationKey(),
        // The mutation key is the same for each session, so the variables decide whose interrupt
        // this is.
        predicate: ({ state }) =>
          (state.variables as { readonly sessionId?: string } | undefined)?.sessionId === sessionId
      },
      queryClient
    ) > 0
  const interruptPendingSessionRef = useRef<string | null>(null)
  const [stoppedTurnId, setStoppedTurnId] = useState<string | null>(null)
  useLayoutEffect(() => {
    const update = { sessionId, activeTurn, isInterruptPending, interruptPendingSessionRef }
    setStoppedTurnId(updateStoppedTurn(update)?.id ?? null)
  }, [sessionId, activeTurn, isInterruptPending])
  const stop = useSivoStableCallback(() => {
    actions.interrupt().catch((error: unknown) => {
      logFailure("The agent could not be stopped", { error })
      toast.error(t("stop_failed"))
    })
  })
  // With turn A being stopped and turn B already running, the stored id is A's, so B does not
  // count as stopping.
  return { isStopping: stoppedTurnId !== null && stoppedTurnId === activeTurn?.id, stop }
}
