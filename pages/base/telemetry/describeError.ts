export interface ErrorDescription {
  readonly message: string
  readonly stack?: string | undefined
  readonly cause?: ErrorDescription
}

/** Of a chain of causes; some lead back to their own start. */
const maxCauses = 4

/** What a report keeps of anything that can be thrown. */
export function describeError(error: unknown, causesLeft = maxCauses): ErrorDescription {
  if (!(error instanceof Error)) return { message: `Thrown: ${describeValue(error)}` }
  const { name, message, stack, cause } = error
  return {
    message: `${name}: ${message}`,
    stack,
    ...(cause !== undefined && causesLeft > 0
      ? { cause: describeError(cause, causesLeft - 1) }
      : {})
  }
}

/** The name of an error and what it says, out of its description. */
export function splitErrorMessage(message: string): {
  readonly name: string | null
  readonly text: string
} {
  const [, name = null, text = message] = /^(\w+): (.*)$/s.exec(message) ?? []
  return { name, text }
}

function describeValue(value: unknown): string {
  if (typeof value === "string") return value
  try {
    return JSON.stringify(value) ?? typeof value
  } catch {
    return typeof value
  }
}
