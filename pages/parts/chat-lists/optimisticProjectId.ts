const prefix = "optimistic-"

/** For a project that the page shows before the service has made it. */
export const makeOptimisticProjectId = (): string => prefix + crypto.randomUUID()

/** The service knows nothing of such a project yet. */
export const isOptimisticProjectId = (projectId: string): boolean => projectId.startsWith(prefix)
