/*
 * Sends events of fake pages to `isAuthorizedDesktopIpcSender`, once for each surface, so that a
 * row shows what is granted as well as what is refused. The page's id decides which kind of page
 * it is, and the document in its main frame decides whether that kind is accepted.
 */
import { expect, it } from "vitest"
import { checkSenders } from "./checkSenders.ts"
import { appOrigin, FakePage } from "./fixtures/fakeShell.ts"

const [mainView, overlay, otherWindow] = [1, 2, 3]
const { isAuthorizedDesktopIpcSender } = checkSenders({
  isMainView: ({ id }) => id === mainView,
  isDesktopAppDocument: (url) => url.startsWith(appOrigin),
  isDictationOverlayContents: (id) => id === overlay,
  dictationURL: "wendle://./dictation.html"
})

const showing = (url: string) => (page: FakePage) => {
  page.mainFrame = page.openFrame(url)
  return page.eventFrom()
}

// Rows without a `surface` must be refused for both. The overlay's `?theme=dark` is cut off before
// the comparison, so its address still equals `dictationURL`.
it.each([
  { sender: "main view", id: mainView, send: showing(`${appOrigin}/chat`), surface: "main_view" },
  { sender: "main view away from the app", id: mainView, send: showing("https://other.test/") },
  {
    sender: "frame in the main view",
    id: mainView,
    // The frame shows the app's own origin and is refused only because it isn't the main frame.
    send: (page: FakePage) => page.eventFrom(page.openFrame(appOrigin))
  },
  {
    sender: "document that has gone",
    id: mainView,
    send: (page: FakePage) => page.eventFrom(null)
  },
  {
    sender: "page that has closed",
    id: mainView,
    send(page: FakePage) {
      page.isGone = true
      return page.eventFrom()
    }
  },
  {
    sender: "dictation overlay",
    id: overlay,
    send: showing("wendle://./dictation.html?theme=dark"),
    surface: "dictation_overlay"
  },
  { sender: "other page in the overlay", id: overlay, send: showing("wendle://./alert.html") },
  { sender: "other window of the app", id: otherWindow, send: showing(appOrigin) }
])("takes a $sender for $surface", ({ id, send, surface }) => {
  const event = send(new FakePage(id))
  const surfaces = ["main_view", "dictation_overlay"] as const
  const accepted = surfaces.filter((surface) => isAuthorizedDesktopIpcSender(event, [surface]))
  expect(accepted).toEqual(surface ? [surface] : [])
})
