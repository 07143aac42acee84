import { displayedValidationIssues, type DisplayedIssue } from "./chatInputSchema.ts"

export interface DisplayedFieldError {
  readonly message: DisplayedIssue
}

/** What the user is told of a form's errors: each thing once, wherever it was found first. */
export function collectFieldErrorsDeep(errors: unknown): DisplayedFieldError[] {
  const found = new Map<string, DisplayedFieldError>()
  const visit = (value: unknown): void => {
    if (typeof value !== "object" || value === null) return
    if (!isDisplayed(value)) Object.values(value).forEach(visit)
    else if (!found.has(value.message)) found.set(value.message, value)
  }
  visit(errors)
  return [...found.values()]
}

const isDisplayed = (error: object): error is DisplayedFieldError =>
  "message" in error && displayedValidationIssues.some((issue) => issue === error.message)
