import type { QueryKey } from "@tanstack/react-query"
import { captureException, isRefusedTelemetryUpload } from "../../../base/telemetry/index.ts"
import { isExpectedRequestError } from "./isExpectedRequestError.ts"
import { extractProcedureErrorDetails } from "./procedureErrorDetails.ts"

const source = "query-cache"
/** Stands for the reporter's own way of telling errors apart. */
const defaultGrouping = "{{ default }}"

/** Reports a failed query or mutation, unless its failure was to be expected. */
export function reportQueryClientError(
  operationType: "query" | "mutation",
  error: unknown,
  key: QueryKey | undefined
): void {
  if (isExpectedRequestError(error)) return
  const details = extractProcedureErrorDetails(error)
  const operation = details?.path ?? formatOperationName(key)
  if (isRefusedTelemetryUpload(error, operation)) return
  const code = details?.code ?? "unknown"
  captureException(error, {
    fingerprint: [defaultGrouping, source, operationType, operation, code],
    tags: {
      source,
      operation_type: operationType,
      procedure_code: code,
      procedure_path: details?.path ?? "unknown"
    },
    contexts: {
      [source]: { operation, operation_type: operationType, procedure_code: code }
    }
  })
}

/** The names in a key, without the ids and texts that it may hold: [["chat", "last"], {…}] is "chat.last". */
function formatOperationName(key: QueryKey | undefined): string {
  const [path] = key ?? []
  const names = Array.isArray(path) ? path : [path]
  return names.every((name) => typeof name === "string") ? names.join(".") : "unknown"
}
