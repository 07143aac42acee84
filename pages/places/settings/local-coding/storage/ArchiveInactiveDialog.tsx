/*
 * Asks for a last look at sessions before they are archived or deleted. The outer component
 * decides whether the dialog is open and remembers the last rows. Review keeps the ticks,
 * estimates the freed bytes from the snapshot, and passes the chosen ids to onConfirm.
 */
import { useState } from "react"
import type { StorageSnapshot } from "#shared/desktop/local-code-storage/rpc.ts"
import {
  ListPages,
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoScrollArea,
  SivoTypographyP,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { listSomeNames, useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { estimateArchive, estimateDeleteSelection, findArchivedAlong } from "./estimates.ts"
import { formatBytes } from "./formatBytes.ts"
import { SessionChoice } from "./SessionChoice.tsx"
import type { SessionRow } from "./sessionRows.ts"
import type { MeasuredSession } from "./storageIndex.ts"

/** Archives what nobody misses, or what was chosen, or deletes what has long been archived. */
export type ReviewMode = "inactive" | "selected" | "delete_archived"

export interface ArchiveInactiveDialogProps {
  /**
   * Taken over together with new candidates. Another mode with the same array has no effect.
   */
  readonly mode: ReviewMode
  /** The dialog is open while there are some. They may change meanwhile. */
  readonly candidates: readonly SessionRow[]
  readonly snapshot: StorageSnapshot
  readonly nowMs: number
  readonly onClose: () => void
  /**
   * The ids are the ticked ones. When archiving, the bytes also count the sessions that go along,
   * which are not among the ids.
   */
  readonly onConfirm: (sessionIds: readonly string[], estimatedFreedBytes: number) => void
}

export function ArchiveInactiveDialog({ candidates, ...review }: ArchiveInactiveDialogProps) {
  // It can still be read while the dialog fades.
  const [last, setLast] = useState({ candidates, mode: review.mode })
  // Sets state while rendering, so React renders again before it draws the children. The second
  // pass finds the same array and stops. When three rows become none, the dialog closes but last
  // still holds the three, with the mode that fits them.
  if (candidates.length > 0 && candidates !== last.candidates) {
    setLast({ candidates, mode: review.mode })
  }
  return (
    <SivoAlertDialog
      open={candidates.length > 0}
      onOpenChange={(isOpen) => isOpen || review.onClose()}
    >
      <SivoAlertDialogContent className="w-130">
        <Review {...review} {...last} />
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

function Review({
  mode,
  candidates,
  snapshot,
  nowMs,
  onConfirm
}: Omit<ArchiveInactiveDialogProps, "onClose">) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  // Holds what was unticked, not what was ticked. So everything starts chosen, a row that joins
  // later is chosen too, and the id of a row that has gone does no harm.
  const [untickedIds, setUntickedIds] = useState<ReadonlySet<string>>(new Set())
  const changeTick = useSivoStableCallback((id: string, isTicked: boolean) => {
    // A copy, because React skips an update that gives it the same Set.
    const next = new Set(untickedIds)
    if (isTicked) next.delete(id)
    else next.add(id)
    setUntickedIds(next)
  })
  // Filtered from the present candidates, so a session that has left the list is neither counted
  // nor confirmed.
  const chosenIds = candidates
    .map(({ session }) => session.sessionId)
    .filter((id) => !untickedIds.has(id))
  const isDeletion = mode === "delete_archived"
  // Deletion has no such followers here. For archiving they depend on the ticks, so they are found
  // anew in each render.
  const along = isDeletion ? [] : findArchivedAlong(chosenIds, snapshot)
  // If a and b are ticked and c goes along, the estimate covers a, b and c. The button still
  // counts two, and onConfirm gets only a and b.
  const estimate = isDeletion
    ? estimateDeleteSelection(chosenIds, snapshot)
    : estimateArchive([...chosenIds, ...along.map(({ sessionId }) => sessionId)], snapshot)
  // Without an estimate, both the text and onConfirm get 0.
  const bytes = estimate?.bytes ?? 0
  return (
    <>
      <SivoAlertDialogHeader>
        <SivoAlertDialogTitle>{t(`review.${mode}.title`)}</SivoAlertDialogTitle>
        <SivoAlertDialogDescription>{t(`review.${mode}.description`)}</SivoAlertDialogDescription>
      </SivoAlertDialogHeader>
      <SivoScrollArea viewportClassName="max-h-[min(--spacing(80),40dvh)]">
        <ListPages items={candidates} getKey={({ session }) => session.sessionId}>
          {(row) => (
            <SessionChoice
              row={row}
              nowMs={nowMs}
              isChosen={!untickedIds.has(row.session.sessionId)}
              onChange={changeTick}
            />
          )}
        </ListPages>
      </SivoScrollArea>
      {along.length > 0 && <GoAlong sessions={along} />}
      <SivoTypographyP size="sm" weight="medium" role="status" className="tabular-nums">
        {t(estimate?.isLowerBound ? "will_free_at_least" : "will_free", {
          bytes: formatBytes(bytes, locale)
        })}
      </SivoTypographyP>
      <SivoAlertDialogFooter>
        <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
        <SivoAlertDialogAction
          variant={isDeletion ? "danger" : "primary"}
          isDisabled={chosenIds.length === 0}
          onClick={() => onConfirm(chosenIds, bytes)}
        >
          {t(`review.${mode}.confirm`, { count: chosenIds.length })}
        </SivoAlertDialogAction>
      </SivoAlertDialogFooter>
    </>
  )
}

/**
 * Names the sessions that are archived although nobody ticked them. The count covers them all,
 * even where the list names just some. An empty title counts as untitled.
 */
function GoAlong({ sessions }: { readonly sessions: readonly MeasuredSession[] }) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  const titles = listSomeNames(
    sessions.map(({ title }) => title || t("untitled")),
    locale,
    (count) => t("review.along_more", { count })
  )
  return (
    <SivoTypographyP size="sm" variant="muted" className="wrap-anywhere">
      {t("review.along", { count: sessions.length, titles })}
    </SivoTypographyP>
  )
}
