import type { ReportedEvent } from "#shared/desktop/telemetry/index.ts"
import { isTransientNetworkError } from "../../updates/index.ts"

/** Whether an event only says that the updater had no connection, which nobody can mend. */
export function shouldDropEvent({ message, logentry, exception }: ReportedEvent): boolean {
  const values = exception?.values ?? []
  return (
    isUnreportableUpdaterError(message) ||
    isUnreportableUpdaterError(logentry?.message) ||
    (values.length > 0 && values.every(({ value }) => isUnreportableUpdaterError(value)))
  )
}

const isUnreportableUpdaterError = (message: string | undefined): boolean =>
  message !== undefined && isTransientNetworkError(message)
