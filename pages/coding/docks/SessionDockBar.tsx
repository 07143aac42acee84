import { PanelDock, PrimaryMaximizeButton } from "../../panels/dock/index.ts"

/** In the title bar: the ways to what stands beside the session. */
export const SessionDockBar = () => (
  <div className="ms-auto flex shrink-0 items-center [.ms-auto~&]:ms-2 [--panel-badge-ring:var(--bg-default)]">
    <PanelDock />
    <PrimaryMaximizeButton />
  </div>
)
