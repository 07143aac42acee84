import { useEffect, useState } from "react"
import { useReportMisdirectedRequest } from "../../../service/account/index.ts"
import { queryClient, subscribeToErrors } from "../../../service/query/index.ts"

/** Lets the main process find the service again after it has moved this account. */
export function ReportMisdirectedRequests() {
  const [failures, setFailures] = useState<readonly unknown[]>([])
  useEffect(() => subscribeToErrors(queryClient, (error) => setFailures([error])), [])
  useReportMisdirectedRequest(failures)
  return null
}
