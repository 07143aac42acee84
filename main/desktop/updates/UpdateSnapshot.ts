import type { UpdateErrorKind } from "#shared/desktop/updates/states.ts"

/** How far the app is with its next version. */
export type UpdateSnapshot =
  | { readonly status: "idle" | "checking" | "available" | "up-to-date" }
  | { readonly status: "downloading"; readonly percent: number }
  /** It waits for the end of a recording, which an install would cut off. */
  | { readonly status: "deferred-during-recording" }
  | { readonly status: "ready"; readonly version: string }
  | { readonly status: "error"; readonly kind: UpdateErrorKind; readonly message: string }
  /** This install cannot update itself. */
  | { readonly status: "disabled" }

/** What the user asked for last, until it has come to an end. */
export type UpdateRequest =
  | "none"
  /** A check that has not begun yet. */
  | "requested"
  | "checking"
  | "installing"
  /** The page from which the user gets a new version has opened in their browser, or has not. */
  | "download_opened"
  | "download_failed"
