import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { editorIds } from "../links/index.ts"

const LandingResult = Schema.Union([
  /** The view is where the organization was left, or nothing is known of it. */
  Schema.Struct({ status: Schema.Literals(["stay", "new"]) }),
  /** With query and fragment. */
  Schema.Struct({ status: Schema.Literal("open"), path: Schema.String })
])
/** Where the page goes when its user enters an organization. */
export type LandingResult = typeof LandingResult.Type

/** Where a link stood, as the question names it before another program starts. */
const LinkSource = Schema.Literals(["chat", "terminal", "meeting"])
export type LinkSource = typeof LinkSource.Type

const LinkOutcome = Schema.Literals([
  "opened",
  "opened_in_app",
  /** No program may have it. */
  "blocked",
  "missing",
  "no_application",
  "declined",
  /** Another question waits for its answer. */
  "busy",
  "failed"
])
export type LinkOutcome = typeof LinkOutcome.Type

const ExternalAppLaunchPrompt = Schema.Struct({
  requestId: Schema.String,
  /** A link of another scheme, or one of a website that its own program can open. */
  _tag: Schema.Literals(["ExternalApp", "WebLink"]),
  /** A text for people: where the link stood. */
  source: Schema.String,
  application: Schema.String,
  /** With the colon. */
  scheme: Schema.String
})
export type ExternalAppLaunchPrompt = typeof ExternalAppLaunchPrompt.Type

const LinkNotOpened = Schema.Struct({
  /** An "incomplete" one would lead to a page of the app, had nobody cut it short. */
  outcome: Schema.Union([LinkOutcome, Schema.Literal("incomplete")]),
  scheme: Schema.String
})
export type LinkNotOpened = typeof LinkNotOpened.Type

const link = { href: Schema.String, source: LinkSource }

/** Where the main view goes, and how links leave it. */
export class NavigationRpcs extends RpcGroup.make(
  Rpc.make("landing.enterOrganization", {
    payload: { organizationId: Schema.String },
    success: LandingResult
  }),
  /** Ids of keybinding commands that the page is to run, as if their keys had been pressed. */
  Rpc.make("navigation.pageCommands", { success: Schema.String, stream: true }),
  Rpc.make("navigation.openLink", { payload: link, success: LinkOutcome }),
  /** Opens it in its website's own program, or does nothing and gives false. */
  Rpc.make("navigation.openWebLinkInApp", { payload: link, success: Schema.Boolean }),
  Rpc.make("navigation.inspectFileLink", {
    payload: { href: Schema.String },
    success: Schema.Literals(["found", "missing", "blocked"])
  }),
  Rpc.make("navigation.installedEditors", { success: Schema.Array(Schema.Literals(editorIds)) }),
  /** Those that are installed. */
  Rpc.make("navigation.webLinkApps", {
    success: Schema.Array(Schema.Struct({ id: Schema.String, name: Schema.String }))
  }),
  /** The question that waits for the user, or null. */
  Rpc.make("navigation.externalAppLaunchPrompt", {
    success: Schema.NullOr(ExternalAppLaunchPrompt),
    stream: true
  }),
  Rpc.make("navigation.answerExternalAppLaunchPrompt", {
    payload: { requestId: Schema.String, isAllowed: Schema.Boolean }
  }),
  /** A link for which nobody waits for the outcome. */
  Rpc.make("navigation.linkNotOpened", { success: LinkNotOpened, stream: true })
) {}
