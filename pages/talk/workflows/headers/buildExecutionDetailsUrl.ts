export interface ExecutionDetails {
  readonly workflow: { readonly detailsUrl?: string | undefined }
  readonly workflowExecutionId: string | null | undefined
}

/** Where the service tells all of a run. Nothing when it tells no more of the workflow. */
export function buildExecutionDetailsUrl({
  workflow: { detailsUrl },
  workflowExecutionId
}: ExecutionDetails): string | undefined {
  if (!detailsUrl || !workflowExecutionId) return detailsUrl || undefined
  const [, address = "", fragment = ""] = /^([^#]*)(.*)$/s.exec(detailsUrl) ?? []
  const query = new URLSearchParams({ tab: "executions", executionId: workflowExecutionId })
  // Some addresses have a query already.
  return `${address}${address.includes("?") ? "&" : "?"}${query.toString()}${fragment}`
}
