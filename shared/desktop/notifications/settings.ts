/** Which notifications the user wants: none, only those that wait for an answer, or all. */
export const notificationModes = ["none", "blocking", "all"] as const
export type NotificationMode = (typeof notificationModes)[number]

/** What the number on the app's icon counts. */
export const dockBadgeModes = ["none", "asks", "unread"] as const
export type DockBadgeMode = (typeof dockBadgeModes)[number]
