import type { LoginItem } from "../interface/System.ts"

/** A Linux app writes its own entry for the desktop; elsewhere the browser would be what starts. */
export const noLoginItem: LoginItem = {
  status: () => "unsupported",
  set: () => {}
}
