/** Whether something holds, or the message that says why. */
export type FieldFlag = boolean | string | null | undefined

export interface SivoFieldTexts {
  readonly error?: FieldFlag
  readonly success?: FieldFlag
  /** Stands below the control as long as no error or success has a text of its own. */
  readonly helper?: string | null | undefined
}

export interface SivoFieldState {
  readonly isError: boolean
  readonly isSuccess: boolean
  readonly message: string | undefined
  readonly messageTone: "error" | "success" | "helper"
}

/** What a field shows: an error hides a success, and either hides the helper text if it has one. */
export function getSivoFieldState({ error, success, helper }: SivoFieldTexts): SivoFieldState {
  const isError = isStateSet(error)
  const isSuccess = isStateSet(success) && !isError
  const text = isError ? error : isSuccess ? success : undefined
  if (typeof text === "string") {
    return { isError, isSuccess, message: text, messageTone: isError ? "error" : "success" }
  }
  return { isError, isSuccess, message: helper || undefined, messageTone: "helper" }
}

function isStateSet(flag: FieldFlag): boolean {
  return Boolean(flag)
}
