import { chooseValue } from "./chooseValue.ts"
import { extractIsolatedPageSnapshot } from "./extractIsolatedPageSnapshot.ts"
import { findClickPoint } from "./findClickPoint.ts"
import { prepareFillTarget } from "./prepareFillTarget.ts"
import { readPageText } from "./readPageText.ts"
import { scrollPage } from "./scrollPage.ts"

/** All that the main process can have done in a page, in a world that the page's scripts cannot reach. */
const pageScripts = {
  chooseValue,
  extractIsolatedPageSnapshot,
  findClickPoint,
  prepareFillTarget,
  readPageText,
  scrollPage
}

export type PageScripts = typeof pageScripts

export default pageScripts
