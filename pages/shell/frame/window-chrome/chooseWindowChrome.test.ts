/*
 * Checks which parts of its window a page draws, by system, desktop API and full screen. Cases
 * without a menu expect undefined.
 */
import { expect, it } from "vitest"
import { chooseWindowChrome } from "./chooseWindowChrome.ts"

const openApplicationMenu = () => {}
const desktopApi = { openApplicationMenu }
/**
 * A Mac is the case in which neither flag is set.
 */
const windows = { isWindows: true, isLinux: false, isFullScreen: false }
const linux = { isWindows: false, isLinux: true, isFullScreen: false }

it.each([
  { on: "a Mac", desktop: { ...windows, isWindows: false, desktopApi }, hasControls: false },
  { on: "Linux in a browser", desktop: { ...linux, desktopApi: null }, hasControls: false },
  { on: "Linux", desktop: { ...linux, desktopApi }, menu: openApplicationMenu, hasControls: true },
  {
    on: "Windows in full screen",
    desktop: { ...windows, isFullScreen: true, desktopApi },
    menu: openApplicationMenu,
    hasControls: false
  }
])("draws the window's own parts on $on", ({ desktop, menu, hasControls }) => {
  const chrome = chooseWindowChrome(desktop)
  // Compares by identity: the API's own function has to be handed on, not a wrapper.
  expect(chrome.openApplicationMenu).toBe(menu)
  expect(chrome.hasNativeWindowControls).toBe(hasControls)
})
