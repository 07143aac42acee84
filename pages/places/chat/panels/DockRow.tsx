/*
 * Puts the panel dock and the maximize button together at a row's end.
 */
import { PanelDock, PrimaryMaximizeButton } from "../../../panels/dock/index.ts"

export const DockRow = () => (
  <div className="ms-auto [.ms-auto~&]:ms-2 flex shrink-0 items-center [--panel-badge-ring:var(--bg-default)]">
    <PanelDock />
    <PrimaryMaximizeButton />
  </div>
)
