export {
  useSivoFindActiveKeybindings,
  useSivoHandleKeybinding,
  useSivoIsKeyOfCommand,
  useSivoKeybindingRuns,
  useSivoReportKeybindingRun,
  useSivoRunKeybinding,
  useWindowCommandActions,
  type WindowCommandActions
} from "./commandHooks.ts"
export type { BoundaryReservation } from "./dispatch/boundaryMarks.ts"
export type { CommandRun, RunSource } from "./dispatch/CommandHandlers.ts"
export { leaveOpenModal } from "./dispatch/leaveOpenModal.ts"
export { useCommandBindingSources, useCommandHandlers } from "./KeybindingsContext.ts"
export { BindingDisplay } from "./labels/BindingDisplay.tsx"
export {
  useSivoKeybindingLabel,
  useSivoKeybindingLabels,
  useSivoKeyCombosReader
} from "./labels/labelHooks.ts"
export { useKeyNames } from "./labels/useKeyNames.ts"
export {
  CommandMenuItem,
  MenuItemKey,
  type CommandMenuItemProps,
  type MenuItemKeyProps
} from "./menu/CommandMenuItem.tsx"
export { SivoKeybindingLabel } from "./labels/SivoKeybindingLabel.tsx"
export {
  DesktopEnvironmentContext,
  SivoDesktopEnvironmentProvider
} from "./SivoDesktopEnvironmentProvider.tsx"
export { SivoKeybindingBoundary } from "./SivoKeybindingBoundary.tsx"
export { SivoKeybindingProvider } from "./SivoKeybindingProvider.tsx"
export { WindowCommands } from "./WindowCommands.tsx"
