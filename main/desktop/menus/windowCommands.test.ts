import { expect, it } from "vitest"
import type { AppWindow, View } from "#desktop-shell"
import { fontSizeStore } from "#shared/desktop/shell/fontSize.ts"
import { fakeFile } from "../../base/synced-store/fixtures/fakeFile.ts"
import { LocalSyncedStores } from "../../base/synced-store/index.ts"
import { offerViewZoom } from "../native-views/index.ts"
import { makeWindowCommands } from "./windowCommands.ts"

it("makes what has the focus larger: the page in a view, or else the app", () => {
  const stores = new LocalSyncedStores(fakeFile({}))
  const fontSize = stores.getLocalSyncedStore(fontSizeStore)
  const usual = fontSize.getItem()
  const { increaseFontSize, resetFontSize } = makeWindowCommands(stores, () => {})
  const [browser, other] = [{}, {}] as View[]
  const zoomed: number[] = []
  offerViewZoom(browser!, (steps) => void zoomed.push(steps))
  const window = {} as AppWindow

  increaseFontSize(window, browser)
  resetFontSize(window, browser)
  expect([zoomed, fontSize.getItem()]).toEqual([[1, 0], usual])
  increaseFontSize(window, other)
  increaseFontSize(window)
  expect([zoomed, fontSize.getItem()]).toEqual([[1, 0], usual + 2])
})
