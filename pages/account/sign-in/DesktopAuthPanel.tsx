/*
 * Draws the sign-in panel from the auth snapshot: the form of the current attempt if it has one,
 * otherwise a browser notice, a failure, a button for company sign-in or a skeleton. Buttons and
 * forms only send commands; which view stands here follows from the snapshot, not from state kept
 * in the panel. With "ory" an idle panel starts by itself, while "oidc" waits for a click.
 */
import type { AuthSnapshot } from "#shared/account/index.ts"
import { useEffect } from "react"
import { IconExternalLink, SivoButton, SivoTypographyP } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { useSendAuthCommand } from "../commands/useSendAuthCommand.ts"
import { useAuthSnapshot } from "../session/useAuthSnapshot.ts"
import { AuthCardShell } from "./AuthCardShell.tsx"
import { AuthLoadingSkeleton } from "./AuthLoadingSkeleton.tsx"
import { SignInStepForm } from "./steps/SignInStepForm.tsx"
import { StepHeading } from "./steps/StepHeading.tsx"
import { useSignInForm } from "./useSignInForm.ts"

export interface DesktopAuthPanelProps {
  /** "split" fills the column beside the cover, "card" is as narrow as a dialog. */
  readonly layout: "split" | "card"
  /**
   * The flow that the automatic start and the buttons outside the form use. The form gets `start`
   * itself and can name the other one.
   */
  readonly method: "login" | "register"
}

/** Takes somebody through signing in, whichever way the server wants it. */
export function DesktopAuthPanel({ layout, method }: DesktopAuthPanelProps) {
  const t = useTranslations("desktopAuth")
  const snapshot = useAuthSnapshot()
  const send = useSendAuthCommand()
  const { attempt, sessionEnd } = snapshot
  const form = useSignInForm(attempt, send)
  const start = (method: "login" | "register") => {
    // What was typed as password or code for an earlier attempt must not carry over into the new
    // one.
    form.change({ password: "", code: "" })
    send({ type: "start", method, source: "sign_in_screen" })
  }

  // Nobody has to ask for the first form. The browser opens only for those who want it.
  const isIdle = snapshot.method === "ory" && snapshot.view.status === "dormant" && !attempt
  // Sending is a side effect, so it waits for the commit. `isIdle` is a plain boolean: a new
  // snapshot that is still idle does not send a second start, but a changed `method` does.
  useEffect(() => {
    if (isIdle) send({ type: "start", method, source: "sign_in_screen" })
  }, [isIdle, method, send])

  return (
    <AuthCardShell className={layout === "split" ? "max-w-88" : undefined}>
      {sessionEnd && (
        <SivoTypographyP role="status" className="rounded-card-md bg-card-subtle px-3 py-2">
          {t(sessionEnd === "lost" ? "sessionLost" : "sessionExpired")}
        </SivoTypographyP>
      )}
      {attempt?.status === "form" ? (
        <div>
          <SignInStepForm view={attempt} form={form} send={send} start={start} />
        </div>
      ) : (
        <WithoutForm snapshot={snapshot} start={() => start(method)} />
      )}
    </AuthCardShell>
  )
}

interface WithoutFormProps {
  readonly snapshot: AuthSnapshot
  readonly start: () => void
}

/** What stands there while the app has nothing to ask: the browser is open, or something failed. */
function WithoutForm({ snapshot, start }: WithoutFormProps) {
  const t = useTranslations("desktopAuth")
  const isOidc = snapshot.method === "oidc"
  // Each sign-in method reports in a view of its own. The status checks below serve both.
  const view = isOidc ? snapshot.oidc : snapshot.view
  const startButton = (label: string) => (
    <SivoButton
      size="lg"
      icon={isOidc ? IconExternalLink : undefined}
      className="w-full"
      onClick={start}
    >
      {label}
    </SivoButton>
  )
  if (view.status === "browser") {
    return (
      <div>
        <StepHeading title={t("browserTitle")} description={t("browserDescription")} />
        <SivoButton variant="secondary" size="lg" className="w-full" onClick={start}>
          {t("startAgain")}
        </SivoButton>
      </div>
    )
  }
  if (view.status === "failed" || view.status === "timed_out") {
    // A view that timed out is given its status as the reason, so it gets a text of its own from
    // the list below.
    const reason = view.status === "failed" ? view.reason : "timed_out"
    return (
      <div role="alert">
        <StepHeading title={t("signInTitle")} description={describeReason(t, reason)} />
        {startButton(t("tryAgain"))}
      </div>
    )
  }
  // Only "oidc" offers a button here. A dormant "ory" view falls through to the skeleton, because
  // the effect in the panel starts it without a click.
  if (isOidc && view.status === "dormant") {
    return (
      <div>
        <StepHeading title={t("signInTitle")} />
        {startButton(t("companySignInButton"))}
      </div>
    )
  }
  return <AuthLoadingSkeleton />
}

const reasons = ["offline", "unavailable", "flow_expired", "timed_out", "no_browser"] as const

function describeReason(
  t: ReturnType<typeof useTranslations<"desktopAuth">>,
  reason: string
): string {
  // Only listed reasons become translation keys: "offline" gives `problem.offline`, while a reason
  // that is not in the list, say "denied", gives `problem.login_failed`. A new reason needs an
  // entry in the list as well as a text.
  return t(`problem.${reasons.find((known) => known === reason) ?? "login_failed"}`)
}
