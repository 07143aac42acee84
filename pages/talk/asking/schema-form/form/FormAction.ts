/** A button that sends a form. */
export interface FormAction {
  readonly label: string
  /** What the press itself answers, beside the fields. */
  readonly value?: Readonly<Record<string, unknown>>
}

/** Under which a form keeps the place of the action that was pressed last. */
export const PRESSED_ACTION = "pressedAction"

export const getPressedValue = (
  actions: readonly FormAction[],
  formValues: Readonly<Record<string, unknown>>
): Readonly<Record<string, unknown>> => actions[Number(formValues[PRESSED_ACTION])]?.value ?? {}
