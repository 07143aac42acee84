import { PageStore, usePageStore } from "../../../service/account-change/index.ts"

export type CodeConnectionStatus = "online" | "offline" | "unreachable"

interface CodeConnectionState {
  readonly status: CodeConnectionStatus
  readonly isNoticeDismissed: boolean
}

const connection = new PageStore<CodeConnectionState>(
  { status: "online", isNoticeDismissed: false },
  { outlivesAccount: true }
)

/** Another trouble is told anew. */
export function setCodeConnectionStatus(status: CodeConnectionStatus): void {
  if (status !== connection.get().status) connection.set({ status, isNoticeDismissed: false })
}

const dismissNotice = (): void => connection.set({ ...connection.get(), isNoticeDismissed: true })

/**
 * What is known of the way to the code service, and whether its user wants to read of it. What happens on
 * this machine alone doesn't need the service.
 */
export function useCodeConnection({
  needsService = true
}: { readonly needsService?: boolean | undefined } = {}) {
  const { status, isNoticeDismissed } = usePageStore(connection)
  const isEnough = status === "unreachable" && !needsService
  return { status: isEnough ? "online" : status, isNoticeDismissed, dismissNotice } as const
}
