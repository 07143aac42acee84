import type { ReactNode } from "react"
import { settingsSearchTargetProps } from "../search/searchTargets.ts"

export interface SettingsSearchTargetProps {
  /** The id of the setting's search item. */
  readonly searchId: string
  readonly children: ReactNode
}

/** Marks a setting that is no row, so that the search can lead to it. */
export function SettingsSearchTarget({ searchId, children }: SettingsSearchTargetProps) {
  return (
    <div {...settingsSearchTargetProps(searchId)} className="w-full">
      {children}
    </div>
  )
}
