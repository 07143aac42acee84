import { appCommands } from "#shared/desktop/keybindings/index.ts"

const steps: ReadonlyMap<string, number> = new Map([
  [appCommands.increaseFontSize.id, 1],
  [appCommands.decreaseFontSize.id, -1],
  [appCommands.resetFontSize.id, 0]
])

/** The keys for the size of texts mean what is shown in a view. 0 gives it its own size again. */
export const zoomStepsOfCommand = (command: string): number | undefined => steps.get(command)
