/*
 * Checks the line about what a new start clears, in its English words, and the link from a browser
 * to the desktop app.
 */
import { createTranslator } from "use-intl/core"
import { expect, it } from "vitest"
import texts from "./en.json" with { type: "json" }
import { desktopThreadLinkFor } from "./local/desktopThreadLinkFor.ts"
import { newBotLossLine } from "./newBotLossLine.ts"

/**
 * `never` fits any parameter type, so this translator can stand where the type of useTranslations
 * is asked for.
 */
const t = createTranslator({ locale: "en", messages: texts, namespace: "Bots.page" }) as never

// Schedules and triggers are counted together: one of each gives "2 routines". With nothing to
// lose there is no line.
it.each([
  { had: null, line: "Starting it again clears its threads and routines." },
  { had: { threads: 0, schedules: 0, triggers: 0 }, line: null },
  {
    had: { threads: 1, schedules: 1, triggers: 1 },
    line: "Starting it again clears its 1 thread and 2 routines."
  },
  {
    had: { threads: 0, schedules: 0, triggers: 1 },
    line: "Starting it again clears its 1 routine."
  }
])("tells what is lost when a bot that had $had starts again", ({ had, line }) => {
  expect(newBotLossLine(had, t)).toBe(line)
})

it("leads from a browser to a thread in the desktop app, and nowhere from the app itself", () => {
  const fromBrowser = desktopThreadLinkFor("https://oska-cloud.localhost", "keeper")
  // The id travels in the query, where its space becomes a plus.
  expect(fromBrowser?.("thread 1")).toBe("wendle://./bots/keeper?thread=thread+1")
  expect(desktopThreadLinkFor("https://app.oska.localhost", "keeper")).toBeNull()
})
