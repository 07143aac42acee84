/*
 * Turns the account snapshot and the server choice into one screen for the times when no form is
 * asked for: a waiting skeleton, a start button, a note that the browser is open, or a failure.
 * The view is worked out during render by useSignInView, which remembers what was shown last, and
 * a switch picks the markup for it. What a press does is left to the start callback, and its
 * effect comes back through a new snapshot.
 */
import { useState } from "react"
import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import type { ServerChoiceView } from "#shared/desktop/server/rpc.ts"
import { IconExternalLink, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AnswerIsLate } from "./AnswerIsLate.tsx"
import { AuthLoadingSkeleton } from "./AuthLoadingSkeleton.tsx"
import { isSameView, nextSignInView, type SignInView } from "./signInView.ts"
import { StepHeading } from "./steps/StepHeading.tsx"

export interface WithoutFormProps {
  readonly snapshot: AuthSnapshot
  readonly server: ServerChoiceView
  /** The app is on its way to another server. */
  readonly isLeaving: boolean
  readonly start: () => void
}

/** What stands there while the app has nothing to ask: the browser is open, or something failed. */
export function WithoutForm({ snapshot, server, isLeaving, start }: WithoutFormProps) {
  const t = useTranslations("desktopAuth")
  const view = useSignInView(snapshot, server.isOwnService)
  const isOidc = snapshot.method === "oidc"
  // The type "failed" carries no isStarting, so the "in" test comes first. A button on that screen
  // never spins: once a new check begins there, the view turns to "checking" and the skeleton
  // takes its place.
  const startButton = (label: string) => (
    <SivoButton
      size="lg"
      icon={isOidc ? IconExternalLink : undefined}
      isDisabled={isLeaving}
      isLoading={"isStarting" in view && view.isStarting}
      className="w-full"
      onClick={start}
    >
      {label}
    </SivoButton>
  )
  switch (view.type) {
    case "browser":
      return (
        <div>
          <StepHeading title={t("browserTitle")} description={t("browserDescription")} />
          <SivoButton variant="secondary" size="lg" className="w-full" onClick={start}>
            {t("startAgain")}
          </SivoButton>
        </div>
      )
    case "timedOut":
      return (
        <div role="alert">
          <StepHeading title={t("signInTitle")} description={t("problem.timed_out")} />
          {startButton(t("tryAgain"))}
        </div>
      )
    case "failed":
      return (
        <div role="alert">
          <StepHeading title={t("signInTitle")} description={t(`problem.${reasonOf(snapshot)}`)} />
          {startButton(t("tryAgain"))}
        </div>
      )
    // There is no button here: a new attempt would ask the same server, which has no desktop
    // sign-in to offer.
    case "serverNotConfigured":
      return (
        <div role="alert">
          <StepHeading
            title={t("signInTitle")}
            description={t("companyDomainNotConfigured", { host: server.host })}
          />
        </div>
      )
    case "signIn":
    case "sessionExpired": {
      const { host, isOwnService } = server
      return (
        <div>
          <StepHeading
            title={isOwnService ? t("signInTitle") : t("companySignInTitle", { host })}
          />
          {startButton(t(isOwnService ? "oidcSignInButton" : "companySignInButton"))}
        </div>
      )
    }
    // Both types leave the switch and end at the skeleton below. "hidden" is also what a first
    // render starts from.
    case "checking":
    case "hidden":
  }
  return (
    <div>
      <AuthLoadingSkeleton />
      <AnswerIsLate />
    </div>
  )
}

/**
 * Keeps the last view in state because the next one depends on it: a check after "signIn" stays on
 * that button, while a check after "hidden" becomes the skeleton.
 */
function useSignInView(snapshot: AuthSnapshot, isOwnService: boolean): SignInView {
  const [shown, setShown] = useState<SignInView>({ type: "hidden" })
  const next = nextSignInView(shown, snapshot, isOwnService)
  // Returning the old object ends the cycle. nextSignInView builds a new object on most calls, so
  // comparing by identity would set state on each render without end.
  if (isSameView(shown, next)) return shown
  // Setting state while rendering makes React run this component again at once. With "signIn" and
  // a check, the first pass stores isStarting true, and the second finds the same view and stops.
  setShown(next)
  return next
}

const reasons = [
  "offline",
  "unavailable",
  "flow_expired",
  "not_accepted",
  "moved",
  "maintenance",
  "no_browser"
] as const

/**
 * Reads the reason from the same half of the snapshot that nextSignInView chose. A reason outside
 * the list, or none at all, becomes "login_failed", so the translation key is always one of eight
 * known ones.
 */
function reasonOf({ method, view, oidc }: AuthSnapshot) {
  const { reason = "" } = { ...(method === "oidc" ? oidc : view) } as { readonly reason?: string }
  return reasons.find((known) => known === reason) ?? "login_failed"
}
