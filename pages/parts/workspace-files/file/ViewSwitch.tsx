/*
 * Draws a toggle for each view and passes the chosen one on; the caller holds which is shown.
 */
import { SivoToggleGroup, SivoToggleGroupItem } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../panels/index.ts"
import type { FileView } from "../tabs/fileTabs.ts"

/**
 * The order on the screen. Each name is also the end of a translation key: "source" looks up
 * view_source.
 */
const views: readonly FileView[] = ["rendered", "source"]

export interface ViewSwitchProps {
  readonly t: ModuleTranslator
  readonly view: FileView
  readonly onChange: (view: FileView) => void
}

/** Between what a text means and the text itself. */
export function ViewSwitch({ t, view, onChange }: ViewSwitchProps) {
  return (
    <SivoToggleGroup value={view} onValueChange={(chosen) => onChange(chosen as FileView)}>
      {views.map((view) => (
        <SivoToggleGroupItem key={view} value={view}>
          {t(`view_${view}`)}
        </SivoToggleGroupItem>
      ))}
    </SivoToggleGroup>
  )
}
