/*
 * Lists the threads that work was handed to, with a word on the state of each. The handoff itself
 * comes from the thread's items, while its worker and reported end are looked up through the host.
 * A button leads to the worker's thread where the host can open it.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { HandOffItem } from "../items/ThreadItem.ts"
import { startedWorkerOf } from "../rows/workers.ts"
import { useThreadHost } from "./ThreadHost.ts"

/** Work that was handed to other threads, and how each of them is doing. */
export function HandOffRows({ handoffs }: { readonly handoffs: readonly HandOffItem[] }) {
  const t = useTranslations("Bots.thread.handoff")
  const { workers } = useThreadHost()
  if (handoffs.length === 0) return null
  return (
    <ul className="-mx-hang flex flex-col divide-y rounded-card-md border text-ui-sm">
      {handoffs.map((handoff) => {
        const { id, title, status } = handoff
        const worker = startedWorkerOf(handoff, workers)
        // A reported end wins over the handoff's own status: one that is "done" because its thread
        // was started reads "blocked" once the worker has said so. Without workers or a report the
        // status stands.
        const end = workers?.reportedEnd?.(id)
        return (
          <li key={id} className="flex min-w-0 items-center gap-3 px-hang py-2">
            <span dir="auto" className="min-w-0 flex-1 truncate">
              {title}
            </span>
            <span className="shrink-0 text-muted">
              {end ? t(`end.${end}`) : t(`status.${status}`)}
            </span>
            {worker && workers?.open && (
              <SivoButton variant="ghost" size="sm" onClick={() => workers.open?.(worker.id)}>
                {t("open")}
              </SivoButton>
            )}
          </li>
        )
      })}
    </ul>
  )
}
