/*
 * Measures how many sessions vanish without an explanation when the app is killed around a renewal
 * of its tokens. One installed app, with its own key ring and cloud, signs in; each round then
 * waits, reloads the page to provoke a renewal, kills the main process after a random delay and
 * starts the app again. A sign-in screen after that means a lost session, which counts as told or
 * silent by the text on the page. Each loss is followed by a new sign-in, so that the next round
 * has a session to lose.
 */
import { setTimeout } from "node:timers/promises"
import { chromium } from "playwright"
import { findBrowser } from "../desktop-shell/browser/findBrowser.ts"
import type { Bench } from "../scripts/measure.ts"
import { KeyRing } from "./driver/KeyRing.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { replaceSystemOpener } from "./driver/replaceSystemOpener.ts"
import { until } from "./driver/until.ts"

/** Each takes seconds: `KILLS=100 npm run bench -- account` is thorough. */
const kills = Number(process.env["KILLS"] ?? 20)
const tokenSeconds = 2
const reason = "The connection broke while your session was being renewed"

/** The issuer takes each refresh token once, so an app that dies at the wrong moment loses its session. */
const benches: readonly Bench[] = [
  {
    name: `sessions lost without a word, of ${kills} kills while tokens are renewed`,
    measure: countSilentLosses,
    unit: "sessions",
    limit: 0,
    runs: 1
  }
]
/**
 * Where no key ring is available, no bench is offered.
 */
export default KeyRing.isAvailable ? benches : []

async function countSilentLosses(): Promise<number> {
  const app = await OskaApp.install()
  const keyRing = await KeyRing.start()
  Object.assign(app.environment, keyRing.environment)
  const opened = replaceSystemOpener(app)
  const cloud = await app.cloud()
  // Half of their life later, the next request wants fresher ones.
  await cloud.openIssuer(tokenSeconds)
  const browser = await chromium.launch({
    executablePath: findBrowser() ?? "chromium",
    args: [`--host-resolver-rules=MAP oska-cloud.localhost ${cloud.address}`]
  })

  const signIn = async (): Promise<void> => {
    // Counted before the click, so that the address waited for is the one this sign-in opens and
    // not one of an earlier round.
    const before = opened().length
    const screen = await app.signInScreen()
    await screen.send("Sign in with your browser", {})
    const address = await until(async () => {
      const next = opened()[before]
      if (!next) throw new Error("No browser was opened")
      return next
    })
    // A new context has no cookies from earlier sign-ins.
    const context = await browser.newContext({ ignoreHTTPSErrors: true })
    const page = await context.newPage()
    await page.goto(address)
    await page.getByRole("link", { name: "Continue as Nora Lindqvist" }).click()
    await screen.isLeft()
    await context.close()
  }

  let silentLosses = 0
  let toldLosses = 0
  await app.start("--headless")
  await signIn()
  const isRenewing = () =>
    until(async () => {
      const requests = await cloud.arrived()
      if (!requests.some((request) => request.endsWith("/oidc/token"))) {
        throw new Error("No token is renewed")
      }
    })
  for (let kill = 0; kill < kills; kill++) {
    // 2 * 500 makes 1000 ms, half of the two seconds a token lives.
    await setTimeout(tokenSeconds * 500)
    await cloud.arrived()
    await (await app.window.page()).evaluate("location.reload()")
    await isRenewing()
    // The answer is on its way, has come, or is stored by then.
    await setTimeout(Math.random() * 60)
    await app.kill("main process")

    await app.start("--headless")
    await isRenewing()
    await setTimeout(1000)
    // A session that survived needs no new sign-in and counts as neither kind of loss.
    if (!(await (await app.signInScreen()).isShown())) continue
    const page = await app.window.page()
    if ((await page.innerText("body")).includes(reason)) toldLosses++
    else silentLosses++
    await signIn()
  }
  console.log(`${toldLosses} sessions were lost, and the app said why`)
  await browser.close()
  await app.remove()
  await keyRing.stop()
  return silentLosses
}
