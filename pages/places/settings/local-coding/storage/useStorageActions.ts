/*
 * Sends the commands that archive, delete, clean up or reveal, and turns their answers into toasts
 * and state for the settings. All but revealing go through one runner, which marks the ids as
 * busy, waits, and then either reports or keeps a way to retry. Cleaning up can take a second
 * round: entries with uncommitted changes come back, and a confirmed question sends just those
 * again.
 */
import { useState } from "react"
import type {
  ArchiveAnswer,
  DeleteAnswer,
  LocalCodeStorageRpcs,
  StorageRequest
} from "#shared/desktop/local-code-storage/rpc.ts"
import type { CommandResult } from "#shared/desktop/rpc/index.ts"
import { toast, useSivoConfirmDialog } from "../../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../../base/rpc/index.ts"
import { formatBytes } from "./formatBytes.ts"
import { tooLargeNotice, type LeftoverItem, type TooLargeNotice } from "./leftoverItems.ts"

const noIds: ReadonlySet<string> = new Set()

/** What can be done about the space, and what became of it. */
export function useStorageActions() {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  const format = useFormatter()
  const runtime = useRpcRuntime<typeof LocalCodeStorageRpcs>()
  const { confirm } = useSivoConfirmDialog()
  const [failure, setFailure] = useState<{ readonly onRetry: () => void } | null>(null)
  const [tooLarge, setTooLarge] = useState<TooLargeNotice | null>(null)
  /** Sessions and leftovers that something is being done with. */
  const [busyIds, setBusyIds] = useState(noIds)

  // A rejected promise and an answer that is not ok end the same way, in a failure whose retry
  // repeats the same ids, request and report. Any new run clears the last failure first.
  async function run<Answer>(
    ids: readonly string[],
    ask: () => Promise<CommandResult<Answer, unknown>>,
    report: (answer: Answer) => void
  ): Promise<void> {
    setFailure(null)
    const own = new Set(ids)
    // Runs can overlap, so each adds to and takes from the latest set instead of one it saw
    // earlier: with "a" and "b" running, the end of "a" leaves "b" busy.
    setBusyIds((before) => new Set([...before, ...own]))
    const result = await ask().catch(() => null)
    setBusyIds((before) => new Set([...before].filter((id) => !own.has(id))))
    if (result?.ok) report(result.value)
    else setFailure({ onRetry: () => void run(ids, ask, report) })
  }

  function reportArchived({ archived, refused }: ArchiveAnswer): void {
    if (archived.length > 0) toast.success(t("archived_toast", { count: archived.length }))
    if (refused.length > 0) toast.warning(t("refused_toast", { count: refused.length }))
  }
  // Both toasts can appear for one answer, when some sessions were removed and others kept.
  function reportDeleted({ removed, kept, freedBytes, freedBytesAtLeast }: DeleteAnswer): void {
    if (removed.length > 0) {
      toast.success({
        title: t("deleted_toast", { count: removed.length }),
        description: t(freedBytesAtLeast ? "freed_at_least_description" : "freed_description", {
          bytes: formatBytes(freedBytes, locale)
        })
      })
    }
    if (kept.length > 0) toast.warning(t("delete_refused_toast", { count: kept.length }))
  }

  // Worktrees and folders travel in separate lists, but all their ids are busy together.
  // `withChanges` is false in the first round.
  function cleanUp(items: readonly LeftoverItem[], withChanges = false): Promise<void> {
    const idsOf = (wanted: LeftoverItem["kind"]) =>
      items.flatMap(({ id, kind }) => (kind === wanted ? [id] : []))
    const chosen = { worktreeIds: idsOf("worktree"), folderIds: idsOf("folder") }
    // The notice belongs to the last clean-up, so it goes before the next one starts.
    setTooLarge(null)
    return run(
      items.map(({ id }) => id),
      () => runtime.command("localCodeStorage.cleanUp", { ...chosen, withChanges }),
      ({ removed, uncommitted, tooLarge, freedBytes }) => {
        if (removed.length > 0) {
          toast.success({
            title: t("cleaned_toast", { count: removed.length }),
            description: t("freed_description", { bytes: formatBytes(freedBytes, locale) })
          })
        }
        // An empty list gives null, which leaves no notice.
        setTooLarge(tooLargeNotice(tooLarge, items))
        const { length: count } = uncommitted
        if (count === 0) return
        // The second round only warns about what is still uncommitted. Asking again here could go
        // on without end.
        if (withChanges) toast.warning(t("uncommitted_toast", { count }))
        else askAboutChanges(items.filter(({ id }) => uncommitted.includes(id)))
      }
    )
  }
  const askAboutChanges = (items: readonly LeftoverItem[]): void =>
    confirm({
      title: t("with_changes.title", { count: items.length }),
      description: t("with_changes.description", {
        count: items.length,
        names: format.list(items.map(({ label }) => t("with_changes.quoted", { name: label })))
      }),
      confirm: {
        label: t("with_changes.confirm"),
        isDestructive: true,
        // Starts a whole new run with only the entries that were asked about.
        onClick: () => void cleanUp(items, true)
      }
    })

  return {
    failure,
    tooLarge,
    busyIds,
    archive: (request: StorageRequest) =>
      run(
        request.sessionIds,
        () => runtime.command("localCodeStorage.archive", request),
        reportArchived
      ),
    deleteSessions: (request: StorageRequest) =>
      run(
        request.sessionIds,
        () => runtime.command("localCodeStorage.deleteSessions", request),
        reportDeleted
      ),
    // Hides `withChanges` from callers, so changes are removed only by way of the question.
    cleanUp: (items: readonly LeftoverItem[]) => cleanUp(items),
    // Nothing is altered, so no id becomes busy and a failure is only a toast, without a retry.
    async reveal(entryId: string): Promise<void> {
      const result = await runtime.command("localCodeStorage.reveal", { entryId }).catch(() => null)
      if (!result?.ok) toast.error(t("row.not_shown"))
    }
  }
}

export type StorageActions = ReturnType<typeof useStorageActions>
