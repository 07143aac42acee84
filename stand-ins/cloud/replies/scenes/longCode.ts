/*
 * Writes a generated TypeScript module of 2,000 lines inside a code fence, followed by a small
 * diff to it. The module is a fixed beginning and one section for each pair of place and measure,
 * all made from the same template. The fence is opened before the module and closed after it, so
 * those three pieces must stay in order.
 */
import type { Scene } from "./Scene.ts"

/** Two thousand lines that belong together, and a change to them. */
export const longCode: Scene = {
  name: "long code",
  asksFor: /long code|(2,?000|two thousand) lines|whole (module|controller)/i,
  title: "A controller for the milk tanks",
  // The diff repeats lines of `check` from `beginning`. Whoever changes that function there has to
  // change the removed lines here as well.
  answer(answer) {
    answer
      .think(
        "They want the whole controller in one file, so each measure gets its own type, limits and check."
      )
      .say("Here is the whole controller, one section for each thing that it watches:\n\n```ts\n")
      .say(`${controller()}\n`, { timesLarger: 6 }).say(`\`\`\`

To let the tanks warn **before** a limit is passed, change two lines in \`check\`:

\`\`\`diff
--- a/src/tanks/controller.ts
+++ b/src/tanks/controller.ts
@@ -12,9 +12,10 @@ export interface Limits {
 export function check(value: number, { low, high }: Limits): Verdict {
-  if (value < low) return "too low"
-  if (value > high) return "too high"
+  const margin = (high - low) * 0.1
+  if (value < low + margin) return value < low ? "too low" : "low"
+  if (value > high - margin) return value > high ? "too high" : "high"
   return "fine"
 }
\`\`\`
`)
  }
}

const places = [
  "north tank",
  "south tank",
  "cream tank",
  "whey tank",
  "buffer",
  "pasteuriser",
  "cooler",
  "filler"
]

const measures = [
  { name: "temperature", unit: "°C", low: 2, high: 6 },
  { name: "pressure", unit: "bar", low: 0.8, high: 2.4 },
  { name: "acidity", unit: "pH", low: 6.5, high: 6.9 },
  { name: "fill level", unit: "%", low: 5, high: 95 },
  { name: "stirrer speed", unit: "rpm", low: 20, high: 45 },
  { name: "flow", unit: "l/min", low: 0, high: 320 },
  { name: "conductivity", unit: "mS/cm", low: 4, high: 5.5 },
  { name: "fat content", unit: "%", low: 3.2, high: 4.4 }
]

/** 2,000 lines: 17 at the beginning, 31 for each of 64 measures. */
function controller(): string {
  // Eight places times eight measures make 64 sections. Each has 30 lines and a blank one before
  // it, and the beginning has 16, so 16 + 64 × 31 = 2,000. A line more in the template adds 64 to
  // the module.
  const sections = places.flatMap((place) => measures.map((measure) => section(place, measure)))
  return [beginning, ...sections].join("\n\n")
}

const beginning = `/** What the tanks tell, checked against what the dairy allows. */
export type Verdict = "too low" | "fine" | "too high"

export interface Limits {
  readonly low: number
  readonly high: number
}

export function check(value: number, { low, high }: Limits): Verdict {
  if (value < low) return "too low"
  if (value > high) return "too high"
  return "fine"
}

const average = (values: readonly number[]): number =>
  values.reduce((sum, value) => sum + value, 0) / values.length`

/**
 * "north tank" and "temperature" give the type name `NorthTankTemperature` and the value name
 * `northTankTemperature`. Since no pair occurs twice, the exported names don't clash. Escaped
 * backticks and dollar signs end up in the generated code, while the plain ones are filled in
 * here.
 */
function section(place: string, { name, unit, low, high }: (typeof measures)[number]): string {
  const type = pascal(`${place} ${name}`)
  const value = type[0]!.toLowerCase() + type.slice(1)
  return `// The ${place}'s ${name}, in ${unit}

export interface ${type}Reading {
  readonly takenAt: Date
  /** In ${unit}. */
  readonly value: number
}

export const ${value}Limits: Limits = { low: ${low}, high: ${high} }

/** Five readings in a row count as one: a single one can be a splash on the probe. */
export function check${type}(readings: readonly ${type}Reading[]): Verdict {
  const newest = readings.slice(-5)
  if (newest.length === 0) return "fine"
  return check(average(newest.map(({ value }) => value)), ${value}Limits)
}

/** For the panel beside the tank. */
export function describe${type}(readings: readonly ${type}Reading[]): string {
  const newest = readings.at(-1)
  if (!newest) return "No reading from the ${place} yet"
  const verdict = check${type}(readings)
  const text = \`\${newest.value.toFixed(1)} ${unit}\`
  switch (verdict) {
    case "fine":
      return text
    default:
      return \`\${text}, \${verdict}\`
  }
}`
}

/**
 * Drops each space along with raising the letter after it, so "cream tank fill level" becomes
 * "CreamTankFillLevel".
 */
const pascal = (words: string): string =>
  words.replace(/(?:^| )(\w)/g, (_, letter: string) => letter.toUpperCase())
