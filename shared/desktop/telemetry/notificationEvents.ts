export const notificationEvents = {
  /** A notification was clicked: `count`, `kind`. */
  NOTIFICATION_CLICKED: "notification.clicked",
  /** The desktop showed a notification: `count`, `kind`. */
  NOTIFICATION_SHOWN: "notification.shown",
  /** The user chose which notifications they want: `mode`. */
  NOTIFICATION_TOGGLED: "notification.toggled"
} as const
