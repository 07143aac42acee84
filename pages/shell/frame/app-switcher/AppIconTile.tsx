import type { ReactNode } from "react"
import { SivoCustomColorLogo } from "../../../base/design-system/index.ts"

export interface AppTileConfig {
  /** Any colour of CSS. */
  readonly color: string
  /** Without one the tile shows the app's own sign. */
  readonly icon?: ReactNode
}

export function AppIconTile({ config: { color, icon } }: { readonly config: AppTileConfig }) {
  return (
    // White signs need the deep colours of the light theme.
    <span
      data-theme="light"
      className="grid size-6 shrink-0 place-items-center overflow-hidden rounded-control text-white-default"
      style={{ backgroundColor: color }}
    >
      {icon ?? <SivoCustomColorLogo className="h-3 w-auto" />}
    </span>
  )
}
