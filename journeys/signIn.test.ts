/*
 * Walks through the ways into an account and out of it: password, new account, second factor,
 * provider, company issuer, lost session, lost connection and key ring. In most journeys the
 * service is made first, then the app is started and its sign-in screen driven by button and field
 * names. Faults come from the service or the key ring, and the window's words tell how the app
 * took them.
 */
import { readdirSync, readFileSync } from "node:fs"
import { join } from "node:path"
import { chromium } from "playwright"
import { expect } from "vitest"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import { journey } from "./driver/journey.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"

journey("sign in with a password, after a wrong one", async ({ app }) => {
  await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  const screen = await app.signInScreen()
  await screen.send("Continue", { "Work e-mail": "nora@tidewater.example" })
  await screen.send("Sign in", { Password: "high tide" })
  await app.window.shows("The e-mail or the password is wrong.")
  // The wrong password stays in its field, so that it can be corrected instead of typed again.
  expect(await page.getByLabel("Password").inputValue()).toBe("high tide")
  await screen.send("Sign in", { Password: "low tide" })
  await screen.isLeft()
})

journey("create an account, and prove the address", async ({ app }) => {
  await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  const screen = await app.signInScreen()
  await page.getByRole("button", { name: "Create an account" }).click()
  const person = {
    // Stands on this step only: the e-mail would still go into the step before.
    "First name": "Ada",
    "Work e-mail": "ada@harbour.example",
    "Last name": "Berg",
    "Password, 8 characters or more": "short"
  }
  // "short" has five characters, fewer than the eight asked for. The next send fills in the
  // password alone, so the other fields must have kept their values.
  await screen.send("Create account", person)
  await app.window.shows("at least 8 characters")
  await screen.send("Create account", { "Password, 8 characters or more": "long enough" })
  await app.window.shows("We sent a code to ada@harbour.example")
  await screen.send("Verify", { Code: "0" })
  await app.window.shows("This code is wrong or too old.")
  await screen.send("Verify", { Code: await screen.code() })
  await screen.isLeft()
})

journey("sign in with a second factor", async ({ app }) => {
  await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  const screen = await app.signInScreen()
  await screen.send("Continue", { "Work e-mail": "idris@northgate.example" })
  await screen.send("Sign in", { Password: "night school" })
  await screen.send("Verify", { Code: "0" })
  await app.window.shows("This code is wrong or too old.")
  // A refused code is cleared, unlike a refused password.
  expect(await page.getByLabel("Code").inputValue()).toBe("")
  await page.getByRole("button", { name: "Use a backup code" }).click()
  await screen.send("Verify", { "Backup code": await screen.code("backup code") })
  await screen.isLeft()
})

journey("sign in with a provider, in the browser", async ({ app }) => {
  // Replaced before the app starts. From then on opened() lists the addresses that the app wanted
  // to show in a browser.
  const opened = replaceSystemOpener(app)
  await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  await page.getByRole("button", { name: "Continue with Google" }).click()
  await app.window.shows("Go on in your browser")
  await expect.poll(opened).toHaveLength(1)
  const [address = ""] = opened()
  const answer = await fetch(`${address}/0`)
  // The link is read from raw markup, where & is written as &amp;, and has to be turned back
  // before it is used as an address.
  const link = /href="(wendle:[^"]+)"/.exec(await answer.text())?.[1]?.replaceAll("&amp;", "&")
  // Any website can send such a link.
  await app.startAndEnd("--headless", "wendle://auth?state=guessed&code=stolen")
  // The guessed state must change nothing: the window still waits, and the real link that follows
  // still signs in.
  await app.window.shows("Go on in your browser")
  await app.startAndEnd("--headless", link!)
  await (await app.signInScreen()).isLeft()
})

journey("sign in through a company's issuer, in a real browser", async ({ app }) => {
  const opened = replaceSystemOpener(app)
  const cloud = await app.cloud()
  await cloud.openIssuer()
  await app.start("--headless")
  const screen = await app.signInScreen()
  await screen.send("Sign in with your browser", {})
  await expect.poll(opened).toHaveLength(1)
  // This browser alone finds the service under its usual host name, through the resolver rule. No
  // real name lookup is needed, and the context accepts a certificate that the browser doesn't
  // know.
  const browser = await chromium.launch({
    executablePath: findBrowser() ?? "chromium",
    args: [`--host-resolver-rules=MAP oska-cloud.localhost ${cloud.address}`]
  })
  const context = await browser.newContext({ ignoreHTTPSErrors: true })
  const page = await context.newPage()
  await page.goto(opened()[0]!)
  await page.getByRole("link", { name: "Continue as Nora Lindqvist" }).click()
  await page.getByRole("heading", { name: "You are signed in" }).waitFor()
  await browser.close()
  await screen.isLeft()
})

journey("what was begun long ago begins anew, and keeps what was typed", async ({ app }) => {
  const cloud = await app.cloud()
  await app.start("--headless")
  const page = await app.window.page()
  const screen = await app.signInScreen()
  await screen.send("Continue", { "Work e-mail": "nora@tidewater.example" })
  await page.getByLabel("Password").fill("low tide")
  // Ended between typing and sending, so the app learns of it only from the answer to the next
  // step.
  await cloud.expire("flows")
  await screen.send("Sign in", {})
  await app.window.shows("we began this step anew")
  // Sends no new values: this succeeds only if the password typed before the step began anew is
  // still in its field.
  await screen.send("Sign in", {})
  await screen.isLeft()
})

journey("the session ends: sign in again, and be where you were", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  // A narrow window hides the chats.
  await page.setViewportSize({ width: 1280, height: 900 })
  await page.getByRole("link", { name: "Spring catalogue copy" }).first().click()
  await app.window.shows("No exclamation marks")
  // Noted before the session ends, to show that signing in leads back to the same chat and not to
  // the first page.
  const path = await app.window.path()
  const cloud = await app.cloud()
  await cloud.expire("sessions")
  await page.evaluate("location.reload()")
  await app.window.shows("You were signed out after a while.")
  await (await app.signInScreen()).signIn()
  await app.window.shows("No exclamation marks")
  await app.window.isAt(path)
})

journey("sign out: nobody sees the account any more", async ({ app }) => {
  await app.startSignedIn("--headless")
  const page = await app.window.page()
  await app.signOut()
  await app.window.shows("Use the address your team knows you by.")
  // A reload drops what the page held in memory, so the sign-in screen must also follow from what
  // is stored.
  await page.evaluate("location.reload()")
  await app.window.shows("Use the address your team knows you by.")
})

journey("start without a connection, and sign in when there is one", async ({ app }) => {
  const cloud = await app.cloud()
  await cloud.goAway()
  await app.start("--headless")
  await app.window.shows("No answer. Check your connection and try again.")
  await cloud.comeBack()
  await (await app.window.page()).getByRole("button", { name: "Try again" }).click()
  await (await app.signInScreen()).signIn()
})

journey.skipIf(!KeyRing.isAvailable)(
  "restart signed in; no file tells the secret",
  async ({ app }) => {
    const keyRing = await KeyRing.start()
    // The app gets the key ring through its environment, which has to be set before it starts.
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    await app.end()
    await app.start("--headless")
    // Nobody signs in at this second start, so the session must have been kept from the first.
    expect(await (await app.signInScreen()).isShown()).toBe(false)
    await app.end()
    await keyRing.stop()
    // Searched after the app has ended, for the password as it was typed and for anything that
    // begins like the session's secret.
    expect(filesWith(app.userData, /low tide|ory_st_/)).toEqual([])
  }
)

journey.skipIf(!KeyRing.isAvailable)(
  "start with a key ring that stays locked: the window says what it waits for, and then why",
  async ({ app }) => {
    const keyRing = await KeyRing.start()
    Object.assign(app.environment, keyRing.environment)
    await app.startSignedIn("--headless")
    await app.end()
    // Locked while the app is down, so the next start has to wait for it.
    keyRing.lock()
    await app.start("--headless")
    await app.window.shows("Waiting for the key ring")
    keyRing.stayLocked()
    await app.window.shows("Your system’s key ring did not open")
    await app.end()
    await keyRing.stop()
  }
)

/**
 * Looks through the folder and all below it, and returns the paths of files in which the pattern
 * occurs. Latin-1 gives one character for each byte, so databases and other binary files can be
 * searched as well. The pattern must not have the g flag, with which test() would begin in one
 * file where it stopped in the last.
 */
function filesWith(folder: string, secret: RegExp): readonly string[] {
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name))
    .filter((path) => secret.test(readFileSync(path, "latin1")))
}
