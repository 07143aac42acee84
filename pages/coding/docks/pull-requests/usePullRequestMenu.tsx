/*
 * Builds the dock menu with the pull requests of a session. usePullRequestMenu turns the collected
 * list into items, and for those of the session itself asks useAutomations for the state of three
 * switches. Pressing one starts a mutation, whose progress and outcome come back through the
 * shared query client and show at the next render. Whether the session may be changed decides if
 * an item gets more than a way to open it.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { subscriptionPauseReason } from "#shared/service/code/subscriptionPauseReason.ts"
import { IconMerge2, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { PanelDockMenu, PanelDockMenuItem } from "../../../panels/dock/index.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  getArtifactHref,
  getFallbackTitle,
  getPullRequestStatusSummary,
  getSessionTitle,
  PullRequestArtifactDetail,
  useSessionTitleFallbacks
} from "../../session-lists/index.ts"
import { useSessionReadOnly } from "../../session/index.ts"
import { removeRefusedAutoMerges } from "./artifactChanges.ts"
import { getAutoFixToggledProperties } from "./autoFixToggled.ts"
import { findSubscription, getArchiveOnMerge, getAutoFix, getAutoMerge } from "./automations.ts"
import { ChildSessionAttribution } from "./ChildSessionAttribution.tsx"
import {
  usePullRequestCalls,
  useRunArtifactAction,
  useSessionSubscriptions,
  useSetSubscription
} from "./pullRequestActions.ts"
import type { Automations } from "./PullRequestMenu.tsx"
import { useAttributedPullRequests, type AttributedPullRequest } from "./sessionPullRequests.ts"
import { useOpenArtifact } from "./useOpenArtifact.ts"
import { useOpenAskedArtifact } from "./useOpenAskedArtifact.ts"
import { withPullRequestMenu } from "./withPullRequestMenu.tsx"

/**
 * In the dock of a session: the pull requests that its work has led to. Of somebody else's session they can
 * be read, and nothing more.
 */
export function usePullRequestMenu(
  projectId: string,
  sessionId: string,
  session: CodeSession | undefined
): PanelDockMenu {
  const t = useTranslations("Code")
  const pullRequests = useAttributedPullRequests(sessionId)
  const { openArtifact } = useOpenArtifact()
  const { push } = useAppNavigationActions()
  const titleFallbacks = useSessionTitleFallbacks()
  // While there are no pull requests, the subscriptions are not asked for.
  const getAutomations = useAutomations(projectId, sessionId, pullRequests.length > 0)
  const { mutateAsync: run } = useRunArtifactAction()
  // When useSessionReadOnly returns nothing, the defaults let the session count as changeable.
  // Either a read-only project or a lockedReason is enough to prevent it.
  const { isProjectReadOnly = false, lockedReason = null } = useSessionReadOnly(session) ?? {}
  const canChange = !isProjectReadOnly && lockedReason === null
  useOpenAskedArtifact(pullRequests)

  const toItem = ({ artifact, childSession }: AttributedPullRequest): PanelDockMenuItem => {
    // An empty title falls back as well, which ?? would let through.
    const title = artifact.displayTitle || getFallbackTitle(artifact, t)
    const detail = <PullRequestArtifactDetail artifact={artifact} />
    const item: PanelDockMenuItem = { key: artifact.id, title, tooltip: title, detail }
    // Comes before the check for changes: dismiss and getAutomations work with the id of this
    // session, so an item from a child leads over to that session and gets neither of them.
    if (childSession) {
      const sessionTitle = getSessionTitle(childSession, titleFallbacks)
      return {
        ...item,
        detail: (
          <span className="flex flex-col">
            {detail}
            <ChildSessionAttribution sessionTitle={sessionTitle} />
          </span>
        ),
        onSelect: () => push(getArtifactHref(childSession, artifact))
      }
    }
    const ownItem = { ...item, onSelect: () => void openArtifact(artifact) }
    // Opening stays possible where nothing may be changed.
    if (!canChange) return ownItem
    const dismiss = (): void => {
      // The mutation takes the row out at once and puts it back on failure, so what is left to do
      // here is to say that it failed.
      run({ sessionId, artifactId: artifact.id, action: { type: "dismiss" } }).catch(() =>
        toast.error(t("session.artifacts.pull_request.dismiss_failed"))
      )
    }
    return withPullRequestMenu(ownItem, artifact, getAutomations(artifact), dismiss)
  }
  // Counts the unfinished ones, though the items hold them all. With 2 of 5 unfinished the count
  // is 2 and the menu is in the dock. With 0 of 5 it moves to the overflow, and with no pull
  // requests it is not present.
  const open = pullRequests.filter(({ artifact }) => isUnfinished(artifact))
  return {
    id: "pull-requests",
    label: t("session.artifacts.pull_request.label"),
    icon: <IconMerge2 size={16} />,
    count: open.length,
    presence: open.length > 0 ? "dock" : pullRequests.length > 0 ? "overflow" : "none",
    items: pullRequests.map(toItem)
  }
}

/**
 * Anything but merged and closed counts, so drafts and those of unknown state keep the menu in the
 * dock too.
 */
const isUnfinished = ({ details }: SessionArtifact): boolean =>
  !["merged", "closed"].includes(getPullRequestStatusSummary(details).lifecycle)

/** What goes on by itself with each pull request of the session, and how to change that. */
function useAutomations(projectId: string, sessionId: string, hasPullRequests: boolean) {
  const t = useTranslations("Code")
  const subscriptions = useSessionSubscriptions(sessionId, hasPullRequests)
  const calls = usePullRequestCalls()
  // Plain mutate is enough here, since a failure shows as a note through getAutoMergeRefusal and
  // no promise is left to catch.
  const { mutate: run } = useRunArtifactAction()
  // Each call tells of itself, also when another one follows at once.
  const { mutateAsync: subscribe } = useSetSubscription()
  const { trackCodeEvent } = useCodeTelemetry({ projectId, sessionId })

  return (artifact: SessionArtifact): Automations => {
    const { id: artifactId, externalKey } = artifact
    const input = { artifact, subscriptions, t }
    // Clears the failed tries at merging of this pull request from the mutation cache.
    // getAutoMergeRefusal reads from there, so the note goes with them.
    const forget = (): void => removeRefusedAutoMerges(queryClient.getMutationCache(), artifact)
    const tellFailure = (): void => void toast.error(t("session.artifacts.change_failed"))
    return {
      auto_fix: getAutoFix({
        ...input,
        isPending: calls.isChangePending(artifact, "enabled"),
        onSetEnabled(enabled) {
          // What kept it from merging is about to change.
          forget()
          // The pause reason is taken from the subscriptions of this render before the call goes
          // out, as switching on ends the pause in the cache at once.
          const known = findSubscription(subscriptions.subscriptions, externalKey)
          const fromPauseReason = (known && subscriptionPauseReason(known)) ?? null
          const toggle = { isEnabled: enabled, location: "session_dock", fromPauseReason }
          // Null stands for success in getAutoFixToggledProperties, and anything else is reported
          // as an error.
          const report = (error: unknown): void =>
            trackCodeEvent(
              TrackingEventName.OSKA_AUTO_FIX_TOGGLED,
              getAutoFixToggledProperties(toggle, error)
            )
          // Both handlers go to the same then, so an exception while reporting success does not
          // also raise the failure toast and a second event.
          subscribe({ sessionId, externalKey, enabled }).then(
            () => report(null),
            (error: unknown) => {
              tellFailure()
              report(error)
            }
          )
        }
      }),
      auto_merge: getAutoMerge({
        artifact,
        t,
        isPending: calls.isAutoMergePending(artifact),
        refusal: calls.getAutoMergeRefusal(artifact),
        onDismissRefusal: forget,
        onSetEnabled(enabled) {
          // Drops the old refusal before the new try, so that it cannot come back into view once
          // the new call is over.
          forget()
          run({ sessionId, artifactId, action: { type: "setAutoMerge", enabled } })
        }
      }),
      archive_on_merge: getArchiveOnMerge({
        ...input,
        isPending: calls.isChangePending(artifact, "archiveOnMerge"),
        onSetEnabled(archiveOnMerge) {
          // Sends this one field alone, and isChangePending looks for its name, so the switch for
          // repairs does not turn pending along with it.
          subscribe({ sessionId, externalKey, archiveOnMerge }).catch(tellFailure)
        }
      })
    }
  }
}
