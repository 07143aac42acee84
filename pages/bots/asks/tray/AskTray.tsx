import { useState } from "react"
import { useAskTexts } from "../words/useAskTexts.ts"
import { TrayBody } from "./TrayBody.tsx"
import { TrayFold } from "./TrayFold.tsx"
import { TrayHeader } from "./TrayHeader.tsx"
import { useTray, type AskTrayProps } from "./useTray.ts"

/** What waits for the user beside the composer, to be answered without leaving the page. */
export function AskTray(props: AskTrayProps) {
  const t = useAskTexts()
  const { content, header, isOpen, title, body, toggle, stepOut } = useTray(props)
  // While it folds, it shows what it has shown.
  const [lastShown, setLastShown] = useState(body.shown)
  if (isOpen && lastShown !== body.shown) setLastShown(body.shown)
  if (title === null) return null
  return (
    <section
      aria-label={t("tray.name")}
      className="mb-2 overflow-hidden rounded-card-md border border-default bg-card text-ui-sm"
      onKeyDown={stepOut}
    >
      <TrayHeader ref={header} isOpen={isOpen} title={title} onClick={toggle} />
      <TrayFold isOpen={isOpen}>
        <section ref={content} tabIndex={-1} className="border-t border-default outline-none">
          <TrayBody {...body} shown={isOpen ? body.shown : lastShown} />
        </section>
      </TrayFold>
    </section>
  )
}
