/** The grid notes in each change which command it comes from. */
export interface Triggered {
  readonly trigger?: string
}

const UNDO = "univer.command.undo"

/** Whether a change is taken back: what it brings was there before. */
export const isUndone = ({ trigger }: Triggered): boolean => trigger === UNDO
