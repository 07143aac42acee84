import type { Page } from "playwright"
import { transformer } from "#shared/service/transformer.ts"
import type { Bench } from "../scripts/measure.ts"
import { watchLongTasks } from "./driver/longTasks.ts"
import { openAccountPage } from "./driver/openAccountPage.ts"
import { OskaApp } from "./driver/OskaApp.ts"

const app = await OskaApp.install()

export default [
  {
    name: "opening a transcript of 8,000 entries, against one of 100",
    measure: async () => openTranscript(await getPage(), 8000),
    limit: { times: 1.5, of: async () => openTranscript(await getPage(), 100) }
  },
  {
    name: "its longest task over 50 ms while somebody scrolls through it",
    measure: async () => scrollTranscript(await getPage()),
    limit: 50,
    runs: 1
  }
] satisfies Bench[]

let opened: Promise<Page> | undefined

const getPage = (): Promise<Page> => (opened ??= openMeetings())

async function openMeetings(): Promise<Page> {
  await app.startSignedIn("--headless")
  const page = await openAccountPage(app, "Meetings")
  for (const count of [100, 8000]) await addMeeting(page, count)
  await page.reload()
  // A meeting opens on the tab that was chosen last.
  await page.getByText(nameMeeting(100)).click()
  await page.getByRole("tab", { name: "Transcript" }).click()
  await watchLongTasks(page)
  return page
}

/** As if this computer had recorded it: a sentence each 1.8 seconds, for up to four hours. */
async function addMeeting(page: Page, count: number): Promise<void> {
  const id = crypto.randomUUID()
  const startedAt = new Date(Date.now() - 5 * 3_600_000).toISOString()
  const transcript = Array.from({ length: count }, (_, segmentIndex) => ({
    segmentIndex,
    startTime: segmentIndex * 1.8,
    speakerKey: ["audio_in", "speaker_0", "speaker_1"][segmentIndex % 3],
    text: `Sentence ${segmentIndex + 1} is about the spring catalogue, its pictures and its printer.`
  }))
  const finish = {
    id,
    title: nameMeeting(count),
    startedAt,
    endedAt: new Date(Date.parse(startedAt) + count * 1800).toISOString(),
    transcript,
    status: "success",
    generateTitle: false
  }
  const calls = [
    ["startMeeting", { id, startedAt, calendarEvent: null }],
    ["finishMeeting", finish]
  ] as const
  for (const [procedure, input] of calls) {
    await page.evaluate(
      async ([address, body]) => {
        const headers = { "content-type": "application/json" }
        const answer = await fetch(address, { method: "POST", headers, body })
        if (!answer.ok) throw new Error(await answer.text())
      },
      [`/api/trpc/meetingNotes.${procedure}`, JSON.stringify(transformer.serialize(input))] as const
    )
  }
}

const nameMeeting = (count: number): string => `Talk of ${count} sentences`

/** The milliseconds from the press on its row until its words are on the screen. */
async function openTranscript(page: Page, count: number): Promise<number> {
  const back = page.getByRole("link", { name: "Meetings" }).first()
  if (await back.isVisible()) await back.click()
  // The page has no copy of it then.
  await page.reload()
  const row = page.getByText(nameMeeting(count))
  const ms = await row.evaluate(async (element) => {
    const start = performance.now()
    ;(element as HTMLElement).click()
    while (!document.querySelector("[aria-label=Transcript] [role=listitem]")) {
      await new Promise(requestAnimationFrame)
    }
    await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  return ms
}

/** With the wheel, and by leaps of the scroll bar. */
async function scrollTranscript(page: Page): Promise<number> {
  await openTranscript(page, 8000)
  await page.waitForTimeout(1000)
  await page.evaluate(() => (window.longestTaskMs = 0))
  const transcript = page.getByRole("region", { name: "Transcript" })
  await transcript.hover()
  for (let step = 0; step < 60; step++) await page.mouse.wheel(0, 800)
  await transcript.evaluate(async (region) => {
    let scroller = region.parentElement!
    while (scroller.scrollHeight <= scroller.clientHeight) scroller = scroller.parentElement!
    for (let step = 0; step <= 20; step++) {
      scroller.scrollTop = (step / 20) * scroller.scrollHeight
      await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
    }
  })
  await page.waitForTimeout(500)
  return page.evaluate(() => window.longestTaskMs)
}
