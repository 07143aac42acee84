/*
 * Lists hand-offs in one card, a row each, by joining three things: the hand-off itself, the
 * worker thread found for it, and the end reported for it. The latter two rest on the host's
 * workers and may be missing, so the state of a row falls back from end to thread to the start
 * itself. Whichever is shown comes with a tone, and the tone picks its classes.
 */
import type { WorkerOutcome } from "#shared/records/bots/threadEvents.ts"
import { cn, SivoButton } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { subAgentTone, type SubAgentTone } from "../../../asks/index.ts"
import type { SubAgentRow } from "../../../faces/index.ts"
import type { HandOffItem, HandOffStatus } from "../../items/ThreadItem.ts"
import { startedWorkerOf } from "../../rows/workers.ts"
import { useThreadHost } from "../ThreadHost.ts"

/**
 * The Record type demands a class for each tone, so a new tone doesn't compile until it is given
 * one here.
 */
const toneClasses: Readonly<Record<SubAgentTone, string>> = {
  needs_you: "text-default font-medium",
  active: "text-default",
  alert: "text-danger",
  quiet: "text-subtle",
  default: "text-muted"
}

/** Work that was handed to other threads, and how each of them is doing. */
export function HandOffRows({ handoffs }: { readonly handoffs: readonly HandOffItem[] }) {
  const t = useTranslations("Bots.thread.handoff")
  const { workers } = useThreadHost()
  if (handoffs.length === 0) return null
  return (
    <ul
      aria-label={t("list")}
      className="-mx-hang flex flex-col divide-y divide-default overflow-hidden rounded-card-md border border-default text-ui-sm"
    >
      {handoffs.map((handoff) => {
        const worker = startedWorkerOf(handoff, workers)
        const open = workers?.open
        // Null when the host has no workers, has no reportedEnd or knows of no end.
        const end = workers?.reportedEnd?.(handoff.id) ?? null
        // After another try it tells of that one.
        const isOutdated = end !== null && worker?.status.kind !== end
        // The thread that is open already gets a muted row and no button to open it.
        const isActive = worker !== null && worker.id === workers?.activeThreadId
        return (
          <li
            key={handoff.id}
            className={cn("flex min-w-0 items-center gap-2.5 px-hang py-2", isActive && "bg-muted")}
          >
            <WorkerFace title={handoff.title} />
            <span className="flex min-w-0 flex-1 flex-col">
              <span dir="auto" className="truncate">
                {handoff.title}
              </span>
              {worker?.detail && (isAtWork(worker) || !isOutdated) && (
                <span dir="auto" className="truncate text-ui-xs text-subtle">
                  {worker.detail}
                </span>
              )}
            </span>
            <HandOffState handoff={handoff} worker={worker} end={end} />
            {worker && open && !isActive && (
              <SivoButton
                variant="ghost"
                size="xs"
                aria-label={t("open_titled", { title: handoff.title })}
                onClick={() => open(worker.id)}
              >
                {t("open")}
              </SivoButton>
            )}
          </li>
        )
      })}
    </ul>
  )
}

/**
 * The tone decides, not the status kind, so statuses that share these tones are treated alike.
 */
const isAtWork = ({ status }: SubAgentRow): boolean =>
  ["active", "needs_you"].includes(subAgentTone(status))

/** What came of it, else how its thread is doing now, else whether it began. */
function HandOffState({
  handoff,
  worker,
  end
}: {
  readonly handoff: HandOffItem
  readonly worker: SubAgentRow | null
  readonly end: WorkerOutcome | null
}) {
  const t = useTranslations("Bots.thread.handoff")
  // A reported end wins only while the thread isn't at work again. With an end of "failed" and a
  // thread whose tone is "active", this is skipped and the thread's status is shown below.
  if (end && !(worker && isAtWork(worker))) {
    return <State tone={end === "failed" ? "alert" : "quiet"}>{t(`end.${end}`)}</State>
  }
  if (worker) {
    return (
      <State tone={subAgentTone(worker.status)}>
        {t("worker", { status: worker.status.kind })}
      </State>
    )
  }
  // Only a hand-off with neither end nor thread gets here. Running gives "starting"; failed,
  // skipped and retried give "not_started", the first with the alert tone and the other two quiet.
  // Done gives null, so the row shows no state.
  const tone = callTones[handoff.status]
  return tone && <State tone={tone}>{t(tone === "active" ? "starting" : "not_started")}</State>
}

/** A start that was made good later, or thought better of, alarms nobody. */
const callTones: Readonly<Record<HandOffStatus, SubAgentTone | null>> = {
  running: "active",
  failed: "alert",
  skipped: "quiet",
  retried: "quiet",
  done: null
}

const State = ({ tone, children }: { readonly tone: SubAgentTone; readonly children: string }) => (
  <span className={cn("shrink-0 text-ui-xs", toneClasses[tone])}>{children}</span>
)

/** The first letter of what it is about. */
export const WorkerFace = ({ title }: { readonly title: string }) => (
  <span
    aria-hidden
    className="grid size-5 shrink-0 place-items-center rounded-control bg-muted text-ui-xs text-muted"
  >
    {Array.from(title.trim())[0]?.toUpperCase()}
  </span>
)
