/*
 * Shows where signing in stands, as the auth snapshot tells it: the form of the current step, or
 * what stands in for it while there is none. User actions and the automatic first start go out as
 * auth commands, and the next snapshot decides what is shown. The choice of server stays on offer
 * until somebody has got past the identifier step.
 */
import { useEffect } from "react"
import { SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSendAuthCommand } from "../commands/useSendAuthCommand.ts"
import { ServerActions } from "../dialogs/company-domain/ServerActions.tsx"
import { useReturnToOwnService } from "../dialogs/company-domain/useReturnToOwnService.ts"
import { useServerChoice } from "../dialogs/company-domain/useServerChoice.ts"
import { useAuthSnapshot } from "../session/useAuthSnapshot.ts"
import { AuthCardShell } from "./AuthCardShell.tsx"
import { SignInStepForm } from "./steps/SignInStepForm.tsx"
import { useSignInForm } from "./useSignInForm.ts"
import { WithoutForm } from "./WithoutForm.tsx"

export interface DesktopAuthPanelProps {
  /** "split" fills the column beside the cover, "card" is as narrow as a dialog. */
  readonly layout: "split" | "card"
  readonly method: "login" | "register"
}

/**
 * Each way a session can end has its own text; the keys have to match the values of sessionEnd in
 * the snapshot.
 */
const sessionEndTexts = {
  expired: "sessionExpired",
  lost: "sessionLost",
  locked: "sessionLocked"
} as const

/** Takes somebody through signing in, whichever way the server wants it. */
export function DesktopAuthPanel({ layout, method }: DesktopAuthPanelProps) {
  const t = useTranslations("desktopAuth")
  const snapshot = useAuthSnapshot()
  const server = useServerChoice()
  const wayBack = useReturnToOwnService()
  const send = useSendAuthCommand()
  const { attempt, sessionEnd } = snapshot
  // Held here rather than in the step's form, so that start can reach it too.
  const form = useSignInForm(attempt, send)
  // The parameter hides the panel's own method: a step's form may start either one, while
  // WithoutForm gets the panel's. Password and code are emptied first, so neither is carried into
  // the new attempt.
  const start = (method: "login" | "register") => {
    form.change({ password: "", code: "" })
    send({ type: "start", method, source: "sign_in_screen" })
  }

  // Nobody has to ask for the first form. The browser opens only for those who want it.
  const isIdle = snapshot.method === "ory" && snapshot.view.status === "dormant" && !attempt
  // Runs again whenever the panel becomes idle, not just on mounting. An attempt makes isIdle
  // false, which keeps it from sending a second start. Unlike start, it marks the command with
  // isFirst.
  useEffect(() => {
    if (isIdle) send({ type: "start", method, source: "sign_in_screen", isFirst: true })
  }, [isIdle, method, send])

  // Whoever has said who they are has chosen this server.
  const isUnderWay =
    attempt?.status === "form" &&
    attempt.step.screen !== "identifier" &&
    attempt.problem !== "moved"

  return (
    <AuthCardShell className={layout === "split" ? "max-w-88" : undefined}>
      {sessionEnd && (
        <SivoTypographyP role="status" className="rounded-card-md bg-card-subtle px-3 py-2">
          {t(sessionEndTexts[sessionEnd])}
        </SivoTypographyP>
      )}
      {attempt?.status === "form" ? (
        <div>
          <SignInStepForm view={attempt} form={form} send={send} start={start} />
        </div>
      ) : (
        <WithoutForm
          snapshot={snapshot}
          server={server}
          isLeaving={wayBack.departure !== "idle"}
          start={() => start(method)}
        />
      )}
      {!isUnderWay && <ServerActions server={server} wayBack={wayBack} />}
    </AuthCardShell>
  )
}
