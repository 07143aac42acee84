import type { ComponentProps } from "react"
import { SivoSetting } from "../../../base/design-system/index.ts"
import { SettingsSearchTarget } from "./SettingsSearchTarget.tsx"

export interface SettingRowProps extends ComponentProps<typeof SivoSetting.Row> {
  /** The id of the setting's search item. */
  readonly searchId: string
}

/** A setting that the search leads to. Stands in a `SivoSetting`. */
export function SettingRow({ searchId, ...rowProps }: SettingRowProps) {
  return (
    <SettingsSearchTarget searchId={searchId}>
      <SivoSetting.Row {...rowProps} />
    </SettingsSearchTarget>
  )
}
