/*
 * Asks the main process for a sample of all processes, again and again while the panel stands, and
 * draws two short histories above a table. `withSample` compares each sample with the last one
 * that came, and adds the sums of processor share and memory to their histories. A question that
 * fails leaves everything shown as it is.
 */
import { useEffect, useState } from "react"
import type { ProcessSample } from "#shared/desktop/developer-tools/rpc.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ipc } from "../../base/rpc/index.ts"
import { formatShare } from "./formatShare.ts"
import { processDetailsBetween, type ProcessRow } from "./processDetailsBetween.ts"
import { ProcessTable } from "./ProcessTable.tsx"
import { HISTORY_LENGTH, sparklinePoints, type History } from "./sparklinePoints.ts"

const SAMPLE_INTERVAL_MS = 2000
/**
 * The svg and its points take the same size, so the coordinates are pixels and need no `viewBox`.
 */
const LINE = { width: 104, height: 24 }

interface Shown {
  readonly sample: ProcessSample | null
  readonly rows: readonly ProcessRow[]
  readonly shares: History
  readonly memory: History
}

const nothing: Shown = { sample: null, rows: [], shares: [], memory: [] }

function withSample(shown: Shown, sample: ProcessSample): Shown {
  const rows = processDetailsBetween(shown.sample, sample)
  // Shares that are not known drop out here: `null`, 12 and 30 add up to 42. When none is known,
  // as after the first sample, `null` is remembered instead of a false 0.
  const shares = rows.flatMap(({ cpuPercent }) => cpuPercent ?? [])
  return {
    sample,
    rows,
    shares: remember(shown.shares, shares.length > 0 ? sum(shares) : null),
    memory: remember(shown.memory, sum(rows.map(({ memoryMb }) => memoryMb)))
  }
}

/**
 * Drops the oldest values beyond `HISTORY_LENGTH`, so the histories do not grow while the panel
 * stays open.
 */
const remember = (history: History, value: number | null): History =>
  [...history, value].slice(-HISTORY_LENGTH)

const sum = (values: readonly number[]): number => values.reduce((all, value) => all + value, 0)

export function PerformanceMonitorPanel() {
  const t = useTranslations("PerformanceMonitor")
  const [{ rows, shares, memory }, setShown] = useState(nothing)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let isOver = false
    const ask = async (): Promise<void> => {
      // The main process may be starting again; the next question finds it.
      const answer = await ipc.command("developerTools.sampleProcesses").catch(() => null)
      // Clearing the timer cannot stop a question that is still on its way. Without this check its
      // answer would start a new timer after the panel has gone.
      if (isOver) return
      if (answer?.ok) setShown((shown) => withSample(shown, answer.value))
      // The pause begins after the answer, not after the question, so a slow main process never
      // has two questions at once.
      timer = setTimeout(() => void ask(), SAMPLE_INTERVAL_MS)
    }
    void ask()
    return () => {
      isOver = true
      clearTimeout(timer)
    }
  }, [])
  return (
    <section
      aria-label={t("label")}
      className="fixed bottom-3 end-3 z-menu flex w-60 flex-col gap-2 rounded-card-md bg-overlay p-3 text-xs shadow-menu ring-1 ring-darker"
    >
      <div className="flex justify-between">
        <Series
          label={t("processor")}
          value={formatShare(shares.at(-1) ?? null)}
          history={shares}
        />
        <Series
          label={t("memory")}
          value={`${Math.round(memory.at(-1) ?? 0)} MB`}
          history={memory}
        />
      </div>
      <ProcessTable processes={rows} />
    </section>
  )
}

interface SeriesProps {
  readonly label: string
  readonly value: string
  readonly history: History
}

function Series({ label, value, history }: SeriesProps) {
  return (
    <div>
      <div className="tabular-nums">
        {label} {value}
      </div>
      <svg {...LINE} aria-hidden>
        <polyline
          points={sparklinePoints(history, LINE.width, LINE.height)}
          fill="none"
          stroke="currentColor"
        />
      </svg>
    </div>
  )
}
