export { CanvaDownloadMenu } from "./toolbar/CanvaDownloadMenu.tsx"
export { CanvaControlsBar, type CanvaCodeViewMode } from "./CanvaControlsBar.tsx"
export { CanvaPanelBody, CanvaPanelHeader, CanvaTitle } from "./CanvaPanel.tsx"
export { CanvaToolbar } from "./toolbar/CanvaToolbar.tsx"
export {
  toToolbarItemConfig,
  type CanvaToolbarOption,
  type DynamicToolbarIcon
} from "./toolbar/CanvaToolbarItem.ts"
export { CanvaToolbarMenuItem } from "./toolbar/CanvaToolbarItemRenderer.tsx"
export { isInAnchorOrItsMenu } from "./toolbar/isInAnchorOrItsMenu.ts"
