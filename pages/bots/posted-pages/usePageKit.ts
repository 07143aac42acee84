import { useEffect, useState } from "react"
import { pageKitCss } from "../../base/design-system/index.ts"

/** A page that only names classes counts on ours. One with styles of its own would look wrong with them. */
const usesKit = (html: string): boolean => /\sclass\s*=/i.test(html) && !/<style\b/i.test(html)

/** The styles for this text, empty for one without. Null while they are made. */
export function usePageKit(html: string): string | null {
  const [kit, setKit] = useState<{ readonly html: string; readonly css: string } | null>(null)
  const isWanted = usesKit(html)
  useEffect(() => {
    if (!isWanted) return undefined
    let isCurrent = true
    const load = async (): Promise<void> => {
      // Without them it can still be read.
      const css = await pageKitCss(html).catch(() => "")
      if (isCurrent) setKit({ html, css })
    }
    void load()
    return () => {
      isCurrent = false
    }
  }, [html, isWanted])
  if (!isWanted) return ""
  return kit?.html === html ? kit.css : null
}
