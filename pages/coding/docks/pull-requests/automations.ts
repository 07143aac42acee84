/*
 * Works out, for one pull request and without side effects, how three switches stand: archiving
 * after the merge, automatic repair and automatic merging. Three functions take the artifact
 * together with the known subscriptions or the last refused call. They give undefined, an
 * unavailable state with a reason, or an available one with position, pending flag and note. The
 * lifecycle from getPullRequestStatusSummary chooses between these. The setter that comes in is
 * handed on untouched, so changing anything stays with the caller.
 */
import type { SessionArtifact, Subscription } from "#shared/service/code/sideWork.ts"
import {
  subscriptionPauseReason,
  type SubscriptionPauseReason
} from "#shared/service/code/subscriptionPauseReason.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import {
  getPullRequestStatusSummary,
  type PullRequestLifecycle
} from "../../session-lists/index.ts"

/** Something that goes on by itself with a pull request. Undefined where it is not offered. */
export type Automation =
  | { readonly status: "unavailable"; readonly reason: string; readonly isOn: false }
  | {
      readonly status: "available"
      readonly isOn: boolean
      readonly isPending: boolean
      /**
       * Null where there is nothing to tell beyond the position of the switch.
       */
      readonly note: AutomationNote | null
      readonly setEnabled: (enabled: boolean) => void
    }

export interface AutomationNote {
  readonly text: string
  readonly needsAttention: boolean
  readonly dismiss: (() => void) | null
}

export type CodeTranslator = ReturnType<typeof useTranslations<"Code">>

/**
 * Ends up as the last part of a translation key in `unavailable`, so a new member needs a text
 * there as well.
 */
type UnavailableReason = "merged" | "closed" | "draft" | "queued" | "repository"
export type AutoMergeAvailability =
  | { readonly type: "available" | "unknown" }
  | { readonly type: "unavailable"; readonly reason: UnavailableReason }

export function getAutoMergeAvailability(
  lifecycle: PullRequestLifecycle,
  isAutoMergeEnabled: boolean | undefined
): AutoMergeAvailability {
  if (lifecycle === "unknown") return { type: "unknown" }
  // What is left besides open and unknown is itself the reason: the lifecycle "draft" gives the
  // reason "draft".
  if (lifecycle !== "open") return { type: "unavailable", reason: lifecycle }
  // Undefined and false are not the same here. Without the flag the repository is the reason,
  // while false means that it can be switched on.
  return isAutoMergeEnabled === undefined
    ? { type: "unavailable", reason: "repository" }
    : { type: "available" }
}

export interface SessionSubscriptions {
  readonly status: "pending" | "error" | "success"
  /** Whether whoever runs the session follows pull requests at all. */
  readonly available: boolean
  readonly subscriptions: readonly Subscription[]
}

/**
 * Goes by externalKey, not by the id of the artifact. Null is no failure: the callers below read
 * it as switched off.
 */
export const findSubscription = (
  subscriptions: readonly Subscription[],
  externalKey: string
): Subscription | null =>
  subscriptions.find((subscription) => subscription.externalKey === externalKey) ?? null

interface AutomationInput {
  readonly artifact: SessionArtifact
  readonly subscriptions: SessionSubscriptions
  readonly isPending: boolean
  readonly t: CodeTranslator
  readonly onSetEnabled: (enabled: boolean) => void
}

/** The session goes once its pull request is merged. */
export function getArchiveOnMerge({
  artifact,
  subscriptions,
  isPending,
  t,
  onSetEnabled: setEnabled
}: AutomationInput): Automation | undefined {
  // Pending or failed subscriptions also end here, so no switch is shown whose position is not
  // known yet.
  if (artifact.provider !== "github" || !isOffered(subscriptions)) return undefined
  const { lifecycle } = getPullRequestStatusSummary(artifact.details)
  const subscription = findSubscription(subscriptions.subscriptions, artifact.externalKey)
  const isOn = subscription?.archiveOnMerge === true
  // Merged and off is unavailable. Merged and on goes on, as its note still has to tell what
  // follows for the session.
  if (!isOn && isOver(lifecycle)) return unavailable(lifecycle, t)
  // isOn can be true only with a subscription at hand, so it can be read here without another null
  // check.
  const isOnByDefault = isOn && subscription.archiveOnMergeByDefault
  const note = getArchiveOnMergeNote({ lifecycle, isOnByDefault, t })
  return { status: "available", isOn, isPending, note, setEnabled }
}

export function getArchiveOnMergeNote({
  lifecycle,
  isOnByDefault,
  t
}: {
  readonly lifecycle: PullRequestLifecycle
  readonly isOnByDefault: boolean
  readonly t: CodeTranslator
}): AutomationNote | null {
  // Comes before the default: one that was on by default and is now merged tells of the merge.
  if (isOver(lifecycle)) {
    return toNote(t(`session.artifacts.pull_request.archive_on_merge.${lifecycle}`))
  }
  return isOnByDefault ? onByDefault(t) : null
}

/** The agent repairs what the provider's checks and reviewers find. */
export function getAutoFix({
  artifact,
  subscriptions,
  isPending,
  t,
  onSetEnabled: setEnabled
}: AutomationInput): Automation | undefined {
  if (!isOffered(subscriptions)) return undefined
  const { lifecycle } = getPullRequestStatusSummary(artifact.details)
  // Unlike archiving, this ends with the pull request even when the subscription is still enabled.
  if (isOver(lifecycle)) return unavailable(lifecycle, t)
  const subscription = findSubscription(subscriptions.subscriptions, artifact.externalKey)
  // No subscription counts as off. When it is on, any enabledBy other than "user" counts as on by
  // default.
  const isOn = subscription?.enabled === true
  const note = getAutoFixNote({
    pauseReason: subscription ? subscriptionPauseReason(subscription) : undefined,
    isOn,
    isOnByDefault: isOn && subscription.enabledBy !== "user",
    t
  })
  return { status: "available", isOn, isPending, note, setEnabled }
}

export function getAutoFixNote({
  pauseReason,
  isOn,
  isOnByDefault,
  t
}: {
  readonly pauseReason: SubscriptionPauseReason | undefined
  readonly isOn: boolean
  readonly isOnByDefault: boolean
  readonly t: CodeTranslator
}): AutomationNote | null {
  // A pause outranks the note on the default. The switch decides how loud it is: "no_access" gives
  // the same text on or off, but needsAttention is true only while it is on.
  if (pauseReason) {
    return toNote(t(`session.artifacts.pull_request.auto_fix.paused.${pauseReason}`), isOn)
  }
  return isOnByDefault ? onByDefault(t) : null
}

/** The last try to change it has failed. */
export interface RefusedAutoMerge {
  /** What was asked for: on, or off. */
  readonly enabled: boolean
  /** What the provider says against it, if it says anything. */
  readonly message: string | null
}

/**
 * Needs no subscriptions, since the position of this switch is read from the details of the
 * artifact.
 */
interface AutoMergeInput extends Omit<AutomationInput, "subscriptions"> {
  readonly refusal: RefusedAutoMerge | null
  readonly onDismissRefusal: () => void
}

/** The provider merges it as soon as it may. */
export function getAutoMerge({
  artifact,
  isPending,
  t,
  onSetEnabled: setEnabled,
  refusal,
  onDismissRefusal
}: AutoMergeInput): Automation | undefined {
  // Stays undefined without details, and must not be turned into false before
  // getAutoMergeAvailability has seen it.
  const isEnabled = artifact.details?.isAutoMergeEnabled
  const { lifecycle } = getPullRequestStatusSummary(artifact.details)
  const availability = getAutoMergeAvailability(lifecycle, isEnabled)
  if (availability.type === "unknown") return undefined
  if (availability.type === "unavailable") return unavailable(availability.reason, t)
  const isOn = isEnabled === true
  // What was asked for may have been done, and only the word of it was lost.
  if (!refusal || refusal.enabled === isOn) {
    return { status: "available", isOn, isPending, note: null, setEnabled }
  }
  // From here on the wish and the position differ, so the position alone names the text: asked for
  // on and still off gives "still_off". A message from the provider goes before either text.
  const key = isOn ? "still_on" : "still_off"
  const text = refusal.message ?? t(`session.artifacts.pull_request.auto_merge_refused.${key}`)
  // The only note here that can be dismissed, as toNote itself leaves dismiss at null.
  const note = { ...toNote(text, true), dismiss: onDismissRefusal }
  return { status: "available", isOn, isPending, note, setEnabled }
}

const isOffered = ({ status, available }: SessionSubscriptions): boolean =>
  status === "success" && available

/**
 * Also narrows the type, so that the lifecycle fits the reasons and the translation keys built
 * from it.
 */
const isOver = (lifecycle: PullRequestLifecycle): lifecycle is "merged" | "closed" =>
  lifecycle === "merged" || lifecycle === "closed"

const unavailable = (reason: UnavailableReason, t: CodeTranslator): Automation => ({
  status: "unavailable",
  reason: t(`session.artifacts.pull_request.automations.unavailable.${reason}`),
  isOn: false
})

const toNote = (text: string, needsAttention = false): AutomationNote => ({
  text,
  needsAttention,
  dismiss: null
})

const onByDefault = (t: CodeTranslator): AutomationNote =>
  toNote(t("session.artifacts.pull_request.automations.on_by_default"))
