export {
  CanvaControlsBar,
  type CanvaCodeViewMode,
  type CanvaControlsBarProps
} from "./CanvaControlsBar.tsx"
export { CanvaPanelBody, CanvaPanelHeader, CanvaTitle } from "./CanvaPanel.tsx"
export { CanvaToolbar, type CanvaToolbarProps } from "./toolbar/CanvaToolbar.tsx"
export {
  toToolbarItemConfig,
  type CanvaToolbarItem,
  type CanvaToolbarOption,
  type CanvaToolbarState,
  type DynamicToolbarIcon
} from "./toolbar/CanvaToolbarItem.ts"
export {
  CanvaToolbarItemRenderer,
  CanvaToolbarMenuItem
} from "./toolbar/CanvaToolbarItemRenderer.tsx"
export { CanvaToolbarSpacer } from "./toolbar/CanvaToolbarSpacer.tsx"
export { isInAnchorOrItsMenu } from "./toolbar/isInAnchorOrItsMenu.ts"
