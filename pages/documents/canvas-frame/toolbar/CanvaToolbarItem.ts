import type { IconComponent } from "../../../base/design-system/index.ts"

export interface CanvaToolbarItem {
  readonly id: string
  readonly icon: IconComponent
  /** Its name, and what it shows beside the icon where there is room. */
  readonly label: string
  /** Whether the label may stand beside the icon. */
  readonly showLabel?: boolean
  readonly isDisabled?: boolean | undefined
  readonly onSelect: () => void
}

/** An icon that tells when its action has been done. */
export interface DynamicToolbarIcon {
  readonly dynamic: (state: { readonly hasSucceeded: boolean }) => IconComponent
}

export interface CanvaToolbarOption extends Omit<CanvaToolbarItem, "icon"> {
  readonly icon: IconComponent | DynamicToolbarIcon
}

export interface CanvaToolbarState {
  readonly hasBeenCopied?: boolean | undefined
  readonly hasBeenExported?: boolean | undefined
}

export function toToolbarItemConfig(
  option: CanvaToolbarOption,
  { hasBeenCopied = false, hasBeenExported = false }: CanvaToolbarState = {}
): CanvaToolbarItem {
  const { id, icon } = option
  const hasSucceeded = (id === "copy" && hasBeenCopied) || (id === "export" && hasBeenExported)
  return { ...option, icon: "dynamic" in icon ? icon.dynamic({ hasSucceeded }) : icon }
}
