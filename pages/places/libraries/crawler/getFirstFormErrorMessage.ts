/** The first thing that is wrong with a form, in the order of its fields. */
export function getFirstFormErrorMessage(errors: unknown): string | undefined {
  if (typeof errors !== "object" || errors === null) return undefined
  if (!Array.isArray(errors) && "message" in errors && typeof errors.message === "string") {
    return errors.message
  }
  // Fields that stand in the page are known to their errors, and have parts without end.
  const entries = Object.entries(errors).filter(([name]) => name !== "ref")
  for (const [, nested] of entries) {
    const message = getFirstFormErrorMessage(nested)
    if (message !== undefined) return message
  }
  return undefined
}
