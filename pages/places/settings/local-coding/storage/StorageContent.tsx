/*
 * Turns one snapshot into the list of sessions, the suggestions above it and the dialogs that act
 * on them. Its state is just the ticked ids and the open dialog; rows, leftovers and candidates
 * are worked out from the snapshot on the way to the screen. Archiving and the review of several
 * sessions pass through one dialog and end in confirmReview, deleting from a row asks by a short
 * confirmation, and leftovers have a dialog of their own. The requests run in the storage actions,
 * which give back the busy ids, a failure to retry and a notice of something too large.
 */
import { useMemo, useState } from "react"
import type { StorageSnapshot, StorageUsage } from "#shared/desktop/local-code-storage/rpc.ts"
import {
  ListPages,
  SivoAlert,
  SivoButton,
  SivoFloatingSelectionBar,
  SivoSetting,
  SivoTypographyH3,
  SivoTypographyP,
  useSivoConfirmDialog,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { ArchiveInactiveDialog, type ReviewMode } from "./ArchiveInactiveDialog.tsx"
import { CleanupDialog } from "./CleanupDialog.tsx"
import { DeleteEstimateText } from "./DeleteEstimateText.tsx"
import { estimateDelete } from "./estimates.ts"
import { leftoverItems } from "./leftoverItems.ts"
import { buildSessionRows, findInactiveRows, type SessionRow } from "./sessionRows.ts"
import { SessionStorageRow } from "./SessionStorageRow.tsx"
import { StorageFailedAlert } from "./StorageFailedAlert.tsx"
import { StorageSummary } from "./StorageSummary.tsx"
import { useStorageActions } from "./useStorageActions.ts"

export interface StorageContentProps {
  readonly usage: StorageUsage
  readonly snapshot: StorageSnapshot
  /** When the figures came. */
  readonly receivedAt: number
}

/**
 * A review carries ids and not rows, so the rows it shows are looked up again in each new
 * snapshot. The cleanup carries nothing, for its items are the current leftovers.
 */
type OpenDialog =
  | { readonly mode: ReviewMode; readonly sessionIds: ReadonlySet<string> }
  | { readonly mode: "cleanup" }

/** The figures change by themselves: what is ticked, and an open dialog, follow them by the sessions' ids. */
export function StorageContent({ usage, snapshot, receivedAt }: StorageContentProps) {
  const t = useTranslations("settings.local_coding.storage")
  const { confirm } = useSivoConfirmDialog()
  const actions = useStorageActions()
  // May still hold the id of a session that has left the snapshot. Nothing clears it then, so
  // count and act on the ticked rows below, not on this set.
  const [tickedIds, setTickedIds] = useState<ReadonlySet<string>>(new Set())
  const [dialog, setDialog] = useState<OpenDialog | null>(null)
  // Largest first. The sort makes a copy, and the memo keeps the same row objects until the next
  // snapshot, without which every memoized row would draw again at each tick.
  const rows = useMemo(
    () => buildSessionRows(snapshot).toSorted((one, other) => other.totalBytes - one.totalBytes),
    [snapshot]
  )
  const leftovers = useMemo(() => leftoverItems(snapshot), [snapshot])
  // Measured from the moment the figures came and not from the clock, so the suggestion cannot
  // change between two renders of the same snapshot.
  const inactive = useMemo(() => findInactiveRows(rows, receivedAt), [rows, receivedAt])
  // Null both when no dialog is open and when the cleanup is, because the cleanup has no session
  // ids.
  const reviewed = dialog && "sessionIds" in dialog ? dialog : null
  // Sessions that vanish while the dialog is open drop out here. With no review open the lookup
  // gives undefined for each row and the list is empty.
  const candidates = useMemo(
    () => rows.filter(({ session }) => reviewed?.sessionIds.has(session.sessionId)),
    [rows, reviewed]
  )
  const suggestedIds = snapshot.deleteSuggestion.sessionIds
  // The selection bar counts these rows, so with three ids ticked and one session gone it says
  // two.
  const ticked = rows.filter(({ session }) => tickedIds.has(session.sessionId))
  const hasActive = ticked.some(({ session }) => !session.archived)

  const review = (mode: ReviewMode, sessionIds: readonly string[]) =>
    setDialog({ mode, sessionIds: new Set(sessionIds) })
  // Makes a new set for each change, since React compares state by identity and would not draw
  // again for a set changed in place. The stable callback keeps its identity while reading the
  // latest ticks, so the rows are not all drawn again.
  const changeTick = useSivoStableCallback((id: string, isTicked: boolean) => {
    const next = new Set(tickedIds)
    if (isTicked) next.add(id)
    else next.delete(id)
    setTickedIds(next)
  })
  // Archiving from a row opens the same review as the selection bar, with a single id in it.
  const reviewOne = useSivoStableCallback(({ session }: SessionRow) =>
    review("selected", [session.sessionId])
  )
  const askToDelete = useSivoStableCallback(({ session: { sessionId, title } }: SessionRow) => {
    // Worked out once when the question is asked, so the figure that was shown is also the one
    // sent with the request. It is null for a session that the snapshot does not hold, and then 0
    // is sent.
    const estimate = estimateDelete(sessionId, snapshot)
    confirm({
      title: t("delete_one.title"),
      description: (
        <>
          {t("delete_one.description", { title: title || t("untitled") })}
          <DeleteEstimateText estimate={estimate} />
        </>
      ),
      confirm: {
        label: t("delete_one.confirm"),
        isDestructive: true,
        // The dialog closes at once, and the row shows that something is being done.
        onClick: () =>
          void actions.deleteSessions({
            sessionIds: [sessionId],
            source: "row",
            suggestedCount: null,
            estimatedFreedBytes: estimate?.bytes ?? 0
          })
      }
    })
  })
  const reveal = useSivoStableCallback((entryId: string) => void actions.reveal(entryId))

  // Every confirmed review ends here. The ids come from the dialog and can be fewer than were
  // offered, so use them and not the candidates.
  function confirmReview(sessionIds: readonly string[], estimatedFreedBytes: number): void {
    // Stays readable after the dialog is closed on the next line, because setting state does not
    // change the values of this render.
    const mode = reviewed?.mode ?? "inactive"
    setDialog(null)
    const done = new Set(sessionIds)
    // Unticks only what was confirmed: with a, b and c ticked and a and b confirmed, c stays
    // ticked. It happens before the request has an answer, so a failure does not bring the ticks
    // back.
    setTickedIds(new Set([...tickedIds].filter((id) => !done.has(id))))
    const request = { sessionIds, estimatedFreedBytes }
    if (mode === "delete_archived") {
      const suggestedCount = suggestedIds.length
      void actions.deleteSessions({ ...request, source: "review", suggestedCount })
    } else if (mode === "selected") {
      // No count of suggestions goes along, as these sessions were picked by hand.
      void actions.archive({ ...request, source: "row", suggestedCount: null })
    } else {
      // Sends how many were suggested beside the ids that were confirmed, so the two can differ
      // when some were left out.
      void actions.archive({ ...request, source: "review", suggestedCount: inactive.length })
    }
  }

  return (
    <>
      {actions.failure && <StorageFailedAlert onRetry={actions.failure.onRetry} />}
      {actions.tooLarge && (
        <SivoAlert status="warning" title={t("too_large.title")}>
          {t("too_large.description", { name: actions.tooLarge.name, more: actions.tooLarge.more })}
          {actions.tooLarge.hasWorktree && ` ${t("too_large.worktree")}`}
          <SivoAlert.PrimaryAction onClick={() => reveal(actions.tooLarge?.revealId ?? "")}>
            {t("too_large.show")}
          </SivoAlert.PrimaryAction>
        </SivoAlert>
      )}
      <StorageSummary usage={usage} snapshot={snapshot} />
      <SivoSetting>
        {inactive.length > 0 && (
          <SivoSetting.Row
            title={t("inactive.title")}
            description={t("inactive.description", { count: inactive.length })}
          >
            <SivoButton variant="secondary" onClick={() => review("inactive", idsOf(inactive))}>
              {t("inactive.action")}
            </SivoButton>
          </SivoSetting.Row>
        )}
        {suggestedIds.length > 0 && (
          <SivoSetting.Row
            title={t("archived.title")}
            description={t("archived.description", { count: suggestedIds.length })}
          >
            <SivoButton variant="secondary" onClick={() => review("delete_archived", suggestedIds)}>
              {t("archived.action")}
            </SivoButton>
          </SivoSetting.Row>
        )}
        {leftovers.length > 0 && (
          <SivoSetting.Row
            title={t("leftovers.title")}
            description={t("leftovers.description", { count: leftovers.length })}
          >
            <SivoButton variant="secondary" onClick={() => setDialog({ mode: "cleanup" })}>
              {t("leftovers.action")}
            </SivoButton>
          </SivoSetting.Row>
        )}
      </SivoSetting>
      <section aria-label={t("sessions")}>
        <SivoTypographyH3 size="sm" weight="medium" className="pb-1">
          {t("sessions")}
        </SivoTypographyH3>
        {rows.length === 0 && (
          <SivoTypographyP size="sm" variant="muted">
            {t("no_sessions")}
          </SivoTypographyP>
        )}
        <ListPages items={rows} getKey={({ session }) => session.sessionId}>
          {(row) => (
            <SessionStorageRow
              row={row}
              snapshot={snapshot}
              nowMs={receivedAt}
              isChosen={tickedIds.has(row.session.sessionId)}
              isDisabled={actions.busyIds.has(row.session.sessionId)}
              onChange={changeTick}
              onArchive={reviewOne}
              onDelete={askToDelete}
              onReveal={reveal}
            />
          )}
        </ListPages>
      </section>
      <SivoFloatingSelectionBar
        selectedCount={ticked.length}
        onClear={() => setTickedIds(new Set())}
        actions={[
          {
            id: "archive",
            label: t("selection.archive"),
            isDisabled: !hasActive,
            // Archived sessions may be ticked as well, for deleting, and are left out here. With
            // none but archived ones ticked the action is disabled, so the review does not open
            // empty.
            onClick: () =>
              review("selected", idsOf(ticked.filter(({ session }) => !session.archived)))
          },
          {
            id: "delete",
            label: t("selection.delete"),
            // Takes all ticked sessions, active ones too, though the mode is the one that the
            // suggestion of archived sessions uses.
            onClick: () => review("delete_archived", idsOf(ticked))
          }
        ]}
      />
      <ArchiveInactiveDialog
        mode={reviewed?.mode ?? "inactive"}
        candidates={candidates}
        snapshot={snapshot}
        nowMs={receivedAt}
        onClose={() => setDialog(null)}
        onConfirm={confirmReview}
      />
      <CleanupDialog
        items={dialog?.mode === "cleanup" ? leftovers : []}
        onReveal={reveal}
        onClose={() => setDialog(null)}
        onConfirm={(items) => {
          // Closes before the cleanup starts, and a failure shows in the alert at the top of the
          // section.
          setDialog(null)
          void actions.cleanUp(items)
        }}
      />
    </>
  )
}

/**
 * Defined below the component that uses it, which works because it is called only while rendering
 * or on a click, when the whole module has been evaluated.
 */
const idsOf = (rows: readonly SessionRow[]): readonly string[] =>
  rows.map(({ session }) => session.sessionId)
