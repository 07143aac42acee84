/*
 * Offers the rendered view and the source of a file as one toggle and hands the chosen one to
 * `onChange`. It holds no state: the current view comes in as `view`.
 */
import { SivoToggleGroup, SivoToggleGroupItem } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"
import type { FileView } from "../tabs/fileTabs.ts"
import type { RenderedName } from "../viewers/FileViewer.ts"

const views: readonly FileView[] = ["rendered", "source"]

export interface ViewSwitchProps {
  readonly t: ModuleTranslator
  readonly renderedName: RenderedName
  readonly view: FileView
  readonly onChange: (view: FileView) => void
}

/** Between what a text means and the text itself. */
export function ViewSwitch({ t, renderedName, view, onChange }: ViewSwitchProps) {
  // The source label has a fixed key, while the other is `view_` plus `renderedName`, so each such
  // name needs a text.
  return (
    <SivoToggleGroup value={view} onValueChange={(chosen) => onChange(chosen as FileView)}>
      {views.map((view) => (
        <SivoToggleGroupItem key={view} value={view}>
          {t(view === "source" ? "view_source" : `view_${renderedName}`)}
        </SivoToggleGroupItem>
      ))}
    </SivoToggleGroup>
  )
}
