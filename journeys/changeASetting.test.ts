/*
 * Finds settings by misspelt words in the search, changes text size, theme and a key binding by
 * keyboard and mouse, then restarts the app to see that size and theme have stayed. Each search
 * opens its setting, and the next keys or clicks rely on that.
 */
import { expect } from "vitest"
import { journey } from "./driver/journey.ts"
import { say, translationOf } from "./driver/language/speakLanguage.ts"

journey("find settings by misspelt words and change them: they stay so", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  const search = page.getByRole("combobox", { name: "Search settings" })
  // In other languages only the titles are known.
  const find = async (words: string, title: string) => {
    // Where a translation of the title exists it is searched for instead; otherwise the misspelt
    // words are used.
    await search.fill(translationOf(title) ?? words)
    await page.keyboard.press("Enter")
  }
  const openSettings = async () => {
    await page.keyboard.press("Control+Comma")
    return search.isVisible()
  }
  // The shortcut is pressed again on each try until the search shows, as early presses may come
  // before the page listens.
  await expect.poll(openSettings).toBe(true)

  await find("txet size", "settings.appearance.textSize.title")
  // Reading 13 from the focused element shows that the focus has left the search for the size
  // field, so “18” is typed there.
  await expect.poll(() => page.evaluate("document.activeElement.value")).toBe("13")
  await page.keyboard.type("18")
  await page.keyboard.press("Enter")

  await find("nigth mode", "settings.appearance.theme.title")
  await page.getByText("Dark", { exact: true }).click()

  await find("hide the sidbar", "Keybindings.toggle_sidebar")
  const keys = page.getByRole("button", { name: "Change the keys for: Show or hide the sidebar" })
  await expect.poll(() => keys.isVisible()).toBe(true)
  await keys.click()
  await page.keyboard.press("Control+Alt+b")
  await expect.poll(() => keys.innerText()).toMatch(say("Ctrl"))
  await expect.poll(() => keys.innerText()).toMatch(/B$/)

  await app.end()
  await app.startSignedIn("--headless")
  const after = await app.window.page()
  const look = `({
    theme: document.documentElement.dataset.theme,
    textSize: Math.round(parseFloat(getComputedStyle(document.body).fontSize))
  })`
  await expect.poll(() => after.evaluate(look)).toEqual({ theme: "dark", textSize: 18 })
})
