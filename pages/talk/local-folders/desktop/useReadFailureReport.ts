/*
 * Tells the main process of failed reads, using the time of a query's last error to know one
 * failure from the next.
 */
import { useEffect, useRef } from "react"
import type { ChatReference } from "#shared/desktop/computer-access/ChatReference.ts"
import type { LocalFolderApi } from "./LocalFolderApi.ts"
import { reportLocalFolderFailure, type LocalFolderAction } from "./reportLocalFolderFailure.ts"

export interface ReadFailureReportOptions {
  readonly api: Pick<LocalFolderApi, "reportComputerAccessFailure"> | null
  readonly action: LocalFolderAction
  readonly chat: ChatReference
  readonly query: { readonly error: unknown; readonly errorUpdatedAt: number }
}

/** Reports each failure of a query once. The one that it had before was reported by somebody else. */
export function useReadFailureReport({ api, action, chat, query }: ReadFailureReportOptions): void {
  const { error, errorUpdatedAt } = query
  // Starting with the time found on mount skips an old failure. From 0, an error at 1000 is
  // reported, and a rerun with 1000 is not.
  const reportedAt = useRef(errorUpdatedAt)
  useEffect(() => {
    // Without an api the time is not marked, so the failure is reported once there is one.
    if (!api || !error || errorUpdatedAt === reportedAt.current) return
    reportedAt.current = errorUpdatedAt
    reportLocalFolderFailure(api, { action, chat, error })
  }, [api, action, chat, error, errorUpdatedAt])
}
