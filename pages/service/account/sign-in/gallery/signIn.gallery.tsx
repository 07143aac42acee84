/*
 * Lists the states of the sign-in screen for the gallery. Each entry but the last pairs a made-up
 * snapshot, and sometimes a changed server, with SignInExample, which serves them to the real
 * screen; the last shows the loose pieces instead.
 */
import type { AuthSnapshot } from "#shared/desktop/account/index.ts"
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { aForm, signedOut, SignInExample, type SignInExampleProps } from "./SignInExample.tsx"
import { SignInPieces } from "./SignInPieces.tsx"

const providers = [
  { label: "Google", method: "oidc", provider: "google" },
  { label: "Microsoft", method: "oidc", provider: "microsoft" }
] as const
/**
 * Nine times ten characters and twenty more make 110, with no space to break at, which shows
 * whether a layout wraps or cuts a long address.
 */
const long = `${"very-long-".repeat(9)}name@company.example`

/**
 * The server is a partial choice laid over the default service, so an entry names just what
 * differs.
 */
const example = (snapshot: AuthSnapshot, server?: SignInExampleProps["server"]) => ({
  Example: () => <SignInExample snapshot={snapshot} server={server} />,
  frameHeight: 640
})

/**
 * The snapshot alone decides the state. "Loading" is the plain signedOut one: its method is "ory"
 * and its view dormant, which nextSignInView turns into "checking". With method "oidc" the same
 * dormant state becomes "signIn", as in "Company’s server". In "Out of reach, after a session" the
 * failure is looked at before sessionEnd, so it gives "failed" and not "sessionExpired".
 */
export default {
  title: "Sign-in",
  examples: {
    Address: example(
      aForm({ screen: "identifier", method: "login", providers, ssoRequired: false }),
      { isChangeSuggested: true }
    ),
    "Company’s server": example(
      { ...signedOut, method: "oidc" },
      { host: "oska.halden.example", isOwnService: false }
    ),
    "Wrong password, long address": example(
      aForm(
        {
          screen: "login_methods",
          method: "login",
          identifier: long,
          passwordAvailable: true,
          providers: [],
          ssoRequired: false
        },
        { messages: [{ id: 4000006, type: "error", text: "", field: null }] }
      )
    ),
    "Company’s sign-in": example(
      aForm({
        screen: "login_methods",
        method: "login",
        identifier: "ada@halden.example",
        passwordAvailable: false,
        providers: [{ label: "Halden Stadtwerke", method: "saml", provider: "halden" }],
        ssoRequired: true
      })
    ),
    "New account": example(
      aForm(
        { screen: "registration", method: "register", email: "", providers },
        { messages: [{ id: 4000007, type: "error", text: "", field: "traits.email" }] }
      )
    ),
    Verification: example(aForm({ screen: "verification", email: long }, { isSubmitting: true })),
    "Second factor": example(
      aForm({ screen: "two_factor", methods: ["totp", "backup_code"] }, { problem: "offline" })
    ),
    "In the browser": example({
      ...signedOut,
      view: { status: "browser", attemptId: "attempt", expiresAt: 0 }
    }),
    "Out of reach, after a session": example({
      ...signedOut,
      view: { status: "failed", reason: "offline" },
      sessionEnd: "lost"
    }),
    Loading: example(signedOut),
    "Before signing in": { Example: SignInPieces, frameHeight: 640 }
  }
} satisfies GallerySection
