import { restartHistory } from "../../../service/account-change/index.ts"

/** Whose pages the window shows, for the page that comes after a reload. */
const shownAccountKey = "shown-account"
let isNewPage = true

/**
 * Entering an organization with a server of its own reloads the page, before it could leave the place where
 * it was. The new one begins at home, and nothing leads back to the old account's pages.
 */
export function enterAfterReload(identity: string): void {
  const shownBefore = isNewPage ? sessionStorage.getItem(shownAccountKey) : null
  isNewPage = false
  sessionStorage.setItem(shownAccountKey, identity)
  if (shownBefore !== null && shownBefore !== identity) restartHistory()
}
