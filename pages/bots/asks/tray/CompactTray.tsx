import {
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import { TrayBody } from "./TrayBody.tsx"
import { TrayHeader } from "./TrayHeader.tsx"
import { TRAY_FOLDED } from "./TrayView.ts"
import { useTray, type AskTrayProps } from "./useTray.ts"

/** The same where there is no room for it: it opens over the page. */
export function CompactTray(props: AskTrayProps) {
  const t = useAskTexts()
  const { content, header, isOpen, title, body, toggle, stepOut } = useTray(props)
  if (title === null) return null
  return (
    <SivoPopover open={isOpen}>
      <SivoPopoverAnchor className="mb-1 rounded-card-md border border-default bg-card">
        <TrayHeader ref={header} isOpen={isOpen} title={title} onClick={toggle} />
      </SivoPopoverAnchor>
      <SivoPopoverContent
        side="top"
        aria-label={t("tray.name")}
        className="w-(--radix-popper-anchor-width) p-0"
        // Whoever opens it gives the focus to its first row.
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onEscapeKeyDown={stepOut}
        onInteractOutside={(event) => {
          event.preventDefault()
          const target = event.target as Element
          // The line opens and closes it, and the composer may take an answer meanwhile.
          const isPart = header.current?.contains(target) || target.closest("[data-composer]")
          if (!isPart) props.onView(TRAY_FOLDED)
        }}
      >
        <section ref={content} tabIndex={-1} className="outline-none">
          <TrayBody {...body} />
        </section>
      </SivoPopoverContent>
    </SivoPopover>
  )
}
