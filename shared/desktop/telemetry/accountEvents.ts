export const accountEvents = {
  /** The user has to sign in again: `trigger`, `reason` and what is known of the cause. */
  SESSION_EXPIRED: "session.expired",
  /** A sign-in ended: `status`, `auth_path`, `error_type`. */
  SIGN_IN_FLOW_DONE: "sign_in.flow.done",
  /** The way to the support messenger was in view. */
  SUPPORT_MESSENGER_ENTRY_SHOWN: "support_messenger.entry.shown"
} as const
