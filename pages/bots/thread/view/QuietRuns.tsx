import { useState } from "react"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useChatShellStopFollowing } from "../../../talk/scroll/index.ts"
import type { WakeEntry } from "../rows/Wake.ts"
import { WakeView } from "./WakeView.tsx"

/** A routine ran several times, and there was nothing to read. */
export function QuietRuns({
  name,
  runs
}: {
  readonly name: string
  readonly runs: readonly WakeEntry[]
}) {
  const t = useTranslations("Bots.thread")
  const stopFollowing = useChatShellStopFollowing()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div>
      <div className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-1">
        <SivoButton
          variant="ghost-muted"
          className="-ms-2.75 max-w-full"
          aria-expanded={isOpen}
          onClick={() => {
            stopFollowing()
            setIsOpen(!isOpen)
          }}
        >
          <span className="truncate">{t("quiet_runs", { name, count: runs.length })}</span>
        </SivoButton>
      </div>
      {isOpen && runs.map(({ id, wake }) => <WakeView key={id} id={id} wake={wake} />)}
    </div>
  )
}
