import { useEffect, useState } from "react"
import { CallbackTrouble } from "../../../talk/asking/index.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import type { AskWrite } from "./AskCardProps.ts"

/** Nobody gives up an answer that is on its way. After this long its user may. */
const SLOW_MS = 8000

/** Why an answer didn't count, or where it is. */
export function AskTrouble({ write }: { readonly write: AskWrite | null }) {
  const t = useAskTexts()
  const isSlow = useIsSlow(write)
  if (!write || write.state === "sent" || (write.state === "sending" && !isSlow)) return null
  const canSendAgain = write.state === "sending" || write.state === "failed"
  return (
    <CallbackTrouble
      text={t(`write.${write.state === "sending" ? "slow" : write.state}`)}
      action={canSendAgain ? { label: t("write.send_again"), onClick: write.sendAgain } : undefined}
    />
  )
}

function useIsSlow(write: AskWrite | null): boolean {
  const [slowSince, setSlowSince] = useState<number | null>(null)
  const at = write?.state === "sending" ? write.at : null
  useEffect(() => {
    if (at === null) return undefined
    const timer = setTimeout(() => setSlowSince(at), at + SLOW_MS - Date.now())
    return () => clearTimeout(timer)
  }, [at])
  return at !== null && slowSince === at
}
