import { useEffect, useState, type ReactNode } from "react"
import { useTranslations } from "../../base/i18n/index.ts"

export interface CopiedTextProps {
  /** Stands behind what can't be shown. */
  readonly endMark: ReactNode
  readonly children: (text: string) => ReactNode
}

/** What the user has copied last, in whatever program, also when they copy something else meanwhile. */
export function CopiedText({ endMark, children }: CopiedTextProps) {
  const t = useTranslations("Code.session.request")
  /** Null where it is no text, or can't be read. */
  const [text, setText] = useState<string | null>(null)
  useEffect(() => {
    const read = () =>
      navigator.clipboard.readText().then(
        (copied) => setText(copied || null),
        () => setText(null)
      )
    void read()
    window.addEventListener("focus", read)
    document.addEventListener("copy", read)
    return () => {
      window.removeEventListener("focus", read)
      document.removeEventListener("copy", read)
    }
  }, [])
  if (text !== null) return children(text)
  return (
    <p className="text-muted">
      {t("copied_unknown")}
      {endMark}
    </p>
  )
}
