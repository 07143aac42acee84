/*
 * Computes a very long conversation from the number of each night, without chance, so that it
 * reads the same every time it is built.
 */
import type { FirstChat } from "./FirstChat.ts"

const remarks = [
  ".",
  ". Fan was loud.",
  ". All quiet.",
  ". Door found open at 3.",
  ".",
  ". Washed the left shelf."
]

/**
 * Seven answers against six remarks: stepping by 5 reaches all seven, and a pair of remark and
 * answer comes back only after 42 nights.
 */
const answers: readonly ((temperature: string, humidity: number) => string)[] = [
  () => "Noted. Nothing to do.",
  (_, humidity) =>
    humidity > 93
      ? "A little wet. Open the flap for an hour and look at the top shelf in the morning."
      : "Noted. The rinds will like it.",
  (temperature) => `${temperature} °C is within the range that you set, 11 to 13 °C.`,
  (temperature, humidity) =>
    `| | Tonight | Usual |\n| --- | ---: | ---: |\n| Temperature | ${temperature} °C | 12.0 °C |\n| Humidity | ${humidity} % | 92 % |\n\nNothing stands out.`,
  () =>
    "Thanks. To compare it with last week:\n\n- the temperature is steadier\n- the humidity falls by about one percent each night\n- the fan ran 20 minutes less\n\nIf that goes on, refill the water on Sunday.",
  () => "Noted. Have a quiet night.",
  () => "Then write down when the door was shut again, so that the log stays true."
]

/** A thousand nights and what was said about them: a chat that nobody reads at once. */
export const nightWatch: FirstChat["turns"] = Array.from({ length: 1000 }, (_, night) => {
  // Runs from 11.4 to 13.0, within the range one answer names. Index 1 gives 11.7 °C and 92 %, the
  // fan remark and the sixth answer.
  const temperature = (11.4 + ((night * 37) % 17) / 10).toFixed(1)
  const humidity = 88 + ((night * 13) % 9)
  return [
    `Night ${night + 1}: ${temperature} °C, ${humidity} % humidity${remarks[night % remarks.length]}`,
    answers[(night * 5) % answers.length]!(temperature, humidity)
  ]
})
