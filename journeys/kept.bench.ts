import { setTimeout } from "node:timers/promises"
import type { Bench } from "../scripts/measure.ts"
import { OskaApp } from "./driver/OskaApp.ts"
import { openWritingPlace, readField, writingPlaces } from "./driver/writingPlaces.ts"

/** Each takes seconds: `KILLS=100 npm run bench -- kept` is thorough. */
const kills = Number(process.env["KILLS"] ?? 20)

const benches: readonly Bench[] = [
  {
    name: `oldest letter that was lost, of ${kills} kills while somebody types`,
    measure: measureLoss,
    // A composer writes out what stands in it three times a second.
    limit: 400,
    runs: 1
  }
]
export default benches

/** How long before its kill, in milliseconds. */
async function measureLoss(): Promise<number> {
  const app = await OskaApp.install()
  await app.startSignedIn("--headless")
  let longest = 0
  for (let kill = 0; kill < kills; kill++) {
    const place = writingPlaces[kill % writingPlaces.length]!
    const field = await openWritingPlace(app, place)
    const letters: { readonly letter: string; readonly typedAt: number }[] = []
    const type = async (): Promise<never> => {
      for (;;) {
        const letter = String.fromCharCode(97 + Math.floor(Math.random() * 26))
        letters.push({ letter, typedAt: performance.now() })
        await field.press(letter)
      }
    }
    await Promise.race([type().catch(() => {}), setTimeout(300 + Math.random() * 1500)])
    const killedAt = performance.now()
    await app.kill("main process")

    await app.startSignedIn("--headless")
    const found = await openWritingPlace(app, place)
    // What was kept comes a moment after the field.
    await setTimeout(1000)
    const text = await readField(found)
    const typed = letters.map(({ letter }) => letter).join("")
    let left = typed.length
    while (!text.includes(typed.slice(0, left))) left--
    longest = Math.max(longest, killedAt - (letters[left]?.typedAt ?? killedAt))
  }
  await app.remove()
  return longest
}
