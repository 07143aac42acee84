/*
 * Draws the switch between local changes and comparison, and the button for the split diff. It
 * keeps no state: each action hands a whole new view state to the caller, and the bar changes once
 * that comes back as a prop.
 */
import type { ReactNode } from "react"
import type { GitViewState } from "#shared/desktop/modules/index.ts"
import {
  IconTableCols2,
  SivoButton,
  SivoButtonTooltip,
  SivoToggleGroup,
  SivoToggleGroupItem
} from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"

/**
 * Each value is both the stored mode and the end of a text key, so "compare" needs a text
 * "view_mode_compare".
 */
const modes = ["local", "compare"] as const

export interface ViewToolbarProps {
  readonly t: ModuleTranslator
  readonly viewState: GitViewState
  readonly onViewStateChange: (viewState: GitViewState) => void
  /**
   * Stands between the switch and the button. Its place is drawn even when empty, which keeps the
   * button at the far end.
   */
  readonly children?: ReactNode
}

/** Which changes are shown, and how. */
export function ViewToolbar({ t, viewState, onViewStateChange, children }: ViewToolbarProps) {
  const { mode, diffStyle } = viewState
  return (
    <div className="flex shrink-0 items-center gap-2 border-b border-default px-2 py-1.5">
      <SivoToggleGroup
        aria-label={t("view_mode")}
        value={mode}
        onValueChange={(chosen) =>
          onViewStateChange({ ...viewState, mode: chosen as GitViewState["mode"] })
        }
      >
        {modes.map((mode) => (
          <SivoToggleGroupItem key={mode} value={mode}>
            {t(`view_mode_${mode}`)}
          </SivoToggleGroupItem>
        ))}
      </SivoToggleGroup>
      <div className="flex min-w-0 flex-1">{children}</div>
      <SivoButton
        size="xs"
        variant="ghost"
        mode="icon-only"
        icon={IconTableCols2}
        aria-label={t("diff_split")}
        aria-pressed={diffStyle === "split"}
        onClick={() =>
          onViewStateChange({
            ...viewState,
            diffStyle: diffStyle === "split" ? "unified" : "split"
          })
        }
      >
        <SivoButtonTooltip>{t("diff_split")}</SivoButtonTooltip>
      </SivoButton>
    </div>
  )
}
