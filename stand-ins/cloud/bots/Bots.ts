/*
 * Plays the scenes of bots: steps that are due at a time or wait for something to happen. settle
 * catches each running bot up to the clock, turning missed routine runs into scenes and then
 * playing what is due. begin and resume play a scene at once and then settle. Each step works on a
 * BotWriter, and #write afterwards puts what it gathered into the store, the drive and the
 * threads. Nothing here sets a timer; nextAt tells when settling will next have something to do.
 */
import type { BotEvent } from "#shared/records/bots/BotEvent.ts"
import type { InboxItem } from "#shared/records/bots/InboxItem.ts"
import { wakingEvent } from "#shared/records/bots/threadEvents.ts"
import type { Clock } from "../base/Clock.ts"
import { findNextRun } from "../tasks/taskTimes.ts"
import type { BotStore } from "./BotStore.ts"
import { BotWriter, type Woken } from "./BotWriter.ts"
import { type BotDrive, folderOfBot } from "./documents/BotDrive.ts"
import { newBot } from "./newBot.ts"
import { says } from "./scenes/asked.ts"
import type { Moment, Next, Scene } from "./scenes/Scene.ts"
import { scenes } from "./scenes/scenes.ts"
import type { RunningScene, SceneMemory, StoredBot } from "./StoredBot.ts"
import type { BotThreads } from "./threads/BotThreads.ts"

/** More mornings than these are slept through. */
const maxMissedRuns = 20

/** Makes bots work, by the clock: what has happened does not depend on anybody who looks. */
export class Bots {
  readonly store: BotStore
  readonly threads: BotThreads
  readonly clock: Clock
  readonly drive: BotDrive
  /**
   * Stretches the time between steps. It is asked when a step is planned, so times already stored
   * stay as they are.
   */
  readonly #timesLonger: () => number

  constructor(
    store: BotStore,
    threads: BotThreads,
    drive: BotDrive,
    clock: Clock,
    timesLonger: () => number
  ) {
    this.store = store
    this.threads = threads
    this.drive = drive
    this.clock = clock
    this.#timesLonger = timesLonger
  }

  /** Until now, all bots have done what they had to do. */
  settle(): void {
    const now = this.clock.now()
    // The list is taken once, so a bot drafted meanwhile waits for the next settling.
    for (const bot of this.store.all) this.#catchUp(bot, now)
  }

  /** When something happens next, as far as it is known. */
  get nextAt(): number {
    // Infinity when there are no bots or none has a time set.
    return Math.min(...this.store.all.map(nextTimeOf))
  }

  /** Changes a bot by somebody's hand. */
  change(botId: string, change: (bot: BotWriter) => void): StoredBot {
    // The bot must exist.
    const writer = new BotWriter(this.store.find(botId)!, this.clock.now())
    change(writer)
    this.#write(writer)
    return writer.bot
  }

  begin(botId: string, scene: string, memory: SceneMemory, woken: Woken): void {
    const now = this.clock.now()
    const running = { scene, step: "begin", dueAt: now, waitsFor: null, memory }
    // This scene was never stored as running, so playing it takes none off the list.
    this.#play(botId, running, now, {}, woken)
    this.settle()
  }

  /** Goes on with the scenes that have waited for this. */
  resume(botId: string, waitsFor: string, what: Pick<Moment, "settled" | "report">): void {
    const bot = this.store.find(botId)
    const waiting = bot?.running.filter((running) => running.waitsFor === waitsFor) ?? []
    // A report wakes nobody by itself; only a settled item becomes an event.
    const woken = what.settled ? { events: [toAnswered(what.settled)] } : null
    for (const running of waiting) this.#play(botId, running, this.clock.now(), what, woken)
    // An answer that no scene waits for still gets a thank-you. Nothing was played in this case,
    // so the bot read above is still current.
    if (bot && woken && waiting.length === 0 && what.settled?.status === "answered") {
      const writer = new BotWriter(bot, this.clock.now(), woken)
      writer.wake({ does: says("Thank you. I go by that from now on.") })
      this.#write(writer)
    }
    this.settle()
  }

  #catchUp(bot: StoredBot, now: number): void {
    if (bot.standing !== "running") return
    // Comes first, so that the loop below also plays the mornings it adds.
    this.#wakeByRoutines(bot, now)
    // Reads the bot anew each round, as a step can plan another that is already due. A scene has
    // to end, wait or move on in time, or this never returns.
    for (;;) {
      const due = this.store
        .find(bot.botId)!
        .running.filter(({ dueAt }) => dueAt !== null && dueAt <= now)
        .toSorted((one, other) => one.dueAt! - other.dueAt!)[0]
      if (!due) return
      // Played at its due time, not now. With a factor of 1, a step due at 100 that plans the next
      // after 50 has it due at 150, and settling at 200 plays both.
      this.#play(bot.botId, due, due.dueAt!, {})
    }
  }

  #wakeByRoutines({ botId, state }: StoredBot, now: number): void {
    for (const { id, nextRunAt, rule, timeZone, paused } of state.schedules) {
      if (paused || nextRunAt === null || nextRunAt > now) continue
      const schedule = { type: "recurring", cron: rule, timeZone } as const
      const runs: number[] = []
      // Collects the runs from the stored one up to now.
      for (let at: number | null = nextRunAt; at !== null && at <= now;) {
        runs.push(at)
        at = findNextRun(schedule, at)
      }
      this.change(botId, (bot) => {
        // The next run moves past now in the same write that adds the scenes, so these runs aren't
        // added again.
        bot.change({
          schedules: bot.state.schedules.map((known) =>
            known.id === id ? { ...known, nextRunAt: findNextRun(schedule, now) } : known
          )
        })
        // Keeps the latest: of 25 missed runs, the first five are dropped.
        for (const at of runs.slice(-maxMissedRuns)) {
          const memory = { scheduleId: id }
          const woken = { scene: "eachMorning", step: "begin", dueAt: at, waitsFor: null, memory }
          bot.bot = addScene(bot.bot, woken)
        }
      })
    }
  }

  #play(
    botId: string,
    running: RunningScene,
    at: number,
    what: Pick<Moment, "settled" | "report">,
    woken: Woken | null = null
  ): void {
    const scene: Scene = scenes.find(({ name }) => name === running.scene)!
    const stored = this.store.find(botId)!
    // The scene leaves the list before its step, and comes back only if the step names a next one.
    const others = stored.running.filter((one) => !isSame(one, running))
    const writer = new BotWriter({ ...stored, running: others }, at, woken)
    const drafted: StoredBot[] = []
    const next = scene.steps[running.step]!(writer, {
      ...what,
      memory: running.memory,
      draftBot: (draft) => {
        const bot = newBot({ ...draft, now: at, taken: this.store.ids, hireStatus: "draft" })
        // Held back until the bot that drafts it has been written.
        drafted.push(addScene(bot, this.#toRunning(draft.scene, draft.next, {}, at)))
        return bot.botId
      }
    })
    if (next) {
      writer.bot = addScene(writer.bot, this.#toRunning(running.scene, next, running.memory, at))
    }
    this.#write(writer)
    for (const bot of drafted) this.store.write(bot)
  }

  #write(writer: BotWriter): void {
    const { bot, now, turns, saved, moved } = writer
    this.store.write(bot)
    // Saved before anything is moved, so a step can rename a document that it has just written.
    for (const document of saved) this.drive.write(document)
    const folder = folderOfBot(bot.botId)
    for (const { name, to } of moved) {
      if (to === null) this.drive.delete(`${folder}/${name}`)
      else this.drive.move(`${folder}/${name}`, `${folder}/${to}`)
    }
    // Still there if the step did nothing about what woke the bot. It then becomes a turn without
    // a reply, in the bot's own thread unless it names another, so the event isn't lost.
    const left = writer.takeWoken()
    const unanswered = left ? [{ threadId: bot.state.orchestrator.id, at: now, ...left }] : []
    for (const turn of [...turns, ...unanswered]) this.threads.begin(turn)
  }

  #toRunning(
    scene: string,
    { step, afterMs = 0, waitsFor, memory }: Next,
    before: SceneMemory,
    at: number
  ): RunningScene {
    // A step either waits for something, with no due time, or has a time: at 5000, 1000 ms later
    // with a factor of 3 gives 8000. New memory wins over old under the same key.
    return {
      scene,
      step,
      dueAt: waitsFor === undefined ? at + afterMs * this.#timesLonger() : null,
      waitsFor: waitsFor ?? null,
      memory: { ...before, ...memory }
    }
  }
}

const addScene = (bot: StoredBot, running: RunningScene): StoredBot => ({
  ...bot,
  running: [...bot.running, running]
})

/** What the bot reads of an answer. */
function toAnswered(item: InboxItem): BotEvent {
  // Several questions become one text, a line for each.
  const question =
    item.kind === "question"
      ? (item.question ?? item.questions?.map(({ question }) => question).join("\n") ?? "")
      : item.kind === "approval"
        ? (item.reason ?? "")
        : ""
  // An approval's decision counts as the choice; items without an answer give null for both.
  const answer =
    item.kind === "approval"
      ? { choice: item.decision ?? null, text: null }
      : "answer" in item && item.answer
        ? item.answer
        : { choice: null, text: null }
  return wakingEvent({
    type: "inbox_answered",
    inboxItemId: item.inboxItemId,
    question,
    answer
  })
}

/**
 * Stored scenes are read back as new objects, so identity can't tell them apart. The order of keys
 * counts, too.
 */
const isSame = (one: RunningScene, other: RunningScene): boolean =>
  JSON.stringify(one) === JSON.stringify(other)

/**
 * Scenes that wait and paused schedules count as Infinity, so they never set the time.
 */
function nextTimeOf({ standing, running, state }: StoredBot): number {
  if (standing !== "running") return Infinity
  return Math.min(
    ...running.map(({ dueAt }) => dueAt ?? Infinity),
    ...state.schedules.map(({ paused, nextRunAt }) => (paused ? Infinity : (nextRunAt ?? Infinity)))
  )
}
