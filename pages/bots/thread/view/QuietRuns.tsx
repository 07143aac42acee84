/*
 * Folds several wakes behind one button that names their subject and counts them. Whether it is
 * open is kept here and starts as closed. The WakeViews exist only while it is open, so closing it
 * also drops whatever state they hold, and opening it mounts them afresh.
 */
import { useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { QuietSubject, WakeEntry } from "../rows/Wake.ts"
import { FoldButton } from "./traces/FoldButton.tsx"
import { WakeView } from "./WakeView.tsx"

interface QuietRunsProps {
  readonly of: QuietSubject
  readonly runs: readonly WakeEntry[]
}

/** The same happened several times, and there was nothing to read. */
export function QuietRuns({ of: { kind, name }, runs }: QuietRunsProps) {
  const t = useTranslations("Bots.thread")
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div>
      <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-1">
        <FoldButton
          label={t(kind === "app" ? "app_runs" : "quiet_runs", { name, count: runs.length })}
          isOpen={isOpen}
          onToggle={() => setIsOpen(!isOpen)}
        />
      </div>
      {isOpen && runs.map(({ id, wake }) => <WakeView key={id} id={id} wake={wake} />)}
    </div>
  )
}
