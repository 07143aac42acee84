import { SivoSwitch } from "../../../base/design-system/index.ts"
import type { DesktopSwitch } from "./useDesktopSwitch.ts"

/** It comes once the main process has told how it stands: otherwise it would slide there by itself. */
export const DesktopSwitchControl = ({ isOn, change }: DesktopSwitch) =>
  isOn !== null && <SivoSwitch checked={isOn} onCheckedChange={change} />
