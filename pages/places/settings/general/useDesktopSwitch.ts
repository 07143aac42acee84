import { useEffect, useRef, useState } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

export interface DesktopSwitch {
  /** Null until the main process has said it. */
  readonly isOn: boolean | null
  readonly change: (isOn: boolean) => void
}

/**
 * A choice that the main process keeps. A change shows at once, and goes back when it is refused. The
 * system's own settings may change it too, so it is read again when the user comes back from there.
 */
export function useDesktopSwitch(
  read: (() => Promise<boolean>) | undefined,
  write: ((isOn: boolean) => Promise<void>) | undefined
): DesktopSwitch {
  const t = useTranslations("settings.general")
  const [isOn, setIsOn] = useState<boolean | null>(null)
  // Answers from before a change, or while it is under way, say what no longer holds.
  const changes = useRef({ begun: 0, ended: 0 })

  useEffect(() => {
    let isCurrent = true
    const ask = () => {
      const { ended } = changes.current
      const take = (answer: boolean | null) => {
        if (isCurrent && ended === changes.current.begun) setIsOn(answer)
      }
      read?.().then(take, () => take(null))
    }
    ask()
    window.addEventListener("focus", ask)
    return () => {
      isCurrent = false
      window.removeEventListener("focus", ask)
    }
  }, [read])

  const change = (wanted: boolean) => {
    const ownChange = ++changes.current.begun
    setIsOn(wanted)
    void write?.(wanted)
      .catch(() => {
        if (ownChange === changes.current.begun) setIsOn(!wanted)
        toast.error(t("notChanged"))
      })
      .finally(() => changes.current.ended++)
  }
  return { isOn, change }
}
