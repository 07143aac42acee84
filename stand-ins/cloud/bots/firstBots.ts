/*
 * Builds the bots that a workspace starts with: the chief alone, or the chief with three others
 * who already have a past. Each builder makes a stored record, wraps it in a `BotWriter` and adds
 * state, asks, turns and documents through it. Turns and saved documents just pile up on the
 * writer; makeBotRouter begins and writes them afterwards. All times are derived from the `now`
 * passed in, so that the stories of the bots fit together.
 */
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { findNextRun } from "../tasks/taskTimes.ts"
import { BotWriter } from "./BotWriter.ts"
import { saveFirstDocuments } from "./documents/firstDocuments.ts"
import { morningsOf, weeksWithChief } from "./firstTurns.ts"
import { workspaceOfMarketWatcher } from "./firstWorkspace.ts"
import { newBot } from "./newBot.ts"
import { says } from "./scenes/asked.ts"
import { pricesOfWeek } from "./scenes/eachMorning.ts"
import type { StoredBot } from "./StoredBot.ts"

const dayMs = 24 * 60 * 60 * 1000
const timeZone = "Europe/Stockholm"

/** The user's chief alone: what somebody begins with. */
export function chiefOf(now: number): BotWriter {
  // `newBot` draws a random id, which is replaced below by the fixed one of the chief. Nothing
  // else is taken yet, so the list is empty.
  const chief = newBot({
    name: "Oska",
    role: "Chief of staff",
    assignment: "Keeps an eye on everything, and hands work out",
    now,
    taken: []
  })
  return new BotWriter({ ...chief, botId: OSKA_BOT_ID }, now)
}

/** The chief and three others, with two weeks behind them and one open ask of each kind. */
export function firstBots(now: number, folder: string): readonly BotWriter[] {
  // The record is hired fourteen days back, while the writer gets a time two hours ago, the same
  // moment as the chief's last turn.
  const chief = new BotWriter(chiefOf(now - 14 * dayMs).bot, now - 2 * 60 * 60 * 1000)
  chief.change({ browser: { state: "running", driver: { kind: "nobody" } } })
  chief.ask({
    kind: "connect",
    botName: "Oska",
    reason: "to see which stalls are still free",
    app: { server: "market-stalls", name: "Market Stalls" }
  })
  chief.ask({
    kind: "project",
    botName: "Oska",
    project: {
      projectId: "0192f0c4-7a10-7c3e-8a51-3f2b6c9d1e01",
      name: "Midsummer market",
      emoji: "🌼",
      goal: "Forty stalls on the quay, and a permit by May",
      memberIds: []
    }
  })
  // The thread's id is random and new on each run, so it is read from the state instead of being
  // written into the turns.
  chief.turns.push(...weeksWithChief(chief.state.orchestrator.id, now))
  // Two weeks of talk lie on both sides of this mark: the turns from 13 and 6 days ago come before
  // it, the one from two hours ago after it.
  haveRead(chief, now - 5 * dayMs)
  return [chief, marketWatcher(now), codeKeeper(now, folder), postOffice(now)]
}

/** The user has read the bot's own thread up to there. */
function haveRead(bot: BotWriter, seenAt: number): void {
  // Only the orchestrator thread is marked; worker threads keep what they have.
  bot.changeThread(bot.state.orchestrator.id, { seenAt, updatedAt: bot.now })
}

/**
 * The order of steps matters here: threads must exist before the workspace is set at the end,
 * because its sources point at the first two of them.
 */
function marketWatcher(now: number): BotWriter {
  const bot = new BotWriter(
    named("market-watcher", 3, {
      name: "Market watcher",
      role: "Watches prices at the harbour",
      assignment:
        "Write down what fish costs each morning, and tell me on Mondays what has changed",
      now: now - 14 * dayMs
    }),
    now - 3 * dayMs
  )
  // Half past seven, every day. The same rule is stored and used to find the next run, so the two
  // can't drift apart.
  const rule = "30 7 * * *"
  const title = "Write down the prices of the morning"
  // The threads are started while this argument is built, so they come into being before the
  // change itself is applied. Week 2, for example, is dated six days before `now` and reports cod
  // at 16 euros. The next run is counted from the current `now`, not from the writer's earlier
  // time, as it has to lie ahead.
  bot.change({
    schedules: [
      {
        id: "prices",
        threadId: bot.state.orchestrator.id,
        paused: false,
        name: "Morning prices",
        title,
        does: `${title}: cod, herring, shrimps.`,
        rule,
        timeZone,
        nextRunAt: findNextRun({ type: "recurring", cron: rule, timeZone }, now)
      }
    ],
    threads: [1, 2, 3, 4].map((week) =>
      pastThread(bot, {
        title: `Prices of week ${week}`,
        at: now - week * 3 * dayMs,
        task: `Add up what fish has cost in week ${week}.`,
        result: `Cod: ${14 + week} euros a kilo, herring: 4 euros. It is in the table.`
      })
    )
  })
  bot.turns.push(...morningsOf(bot.state.orchestrator.id, bot.bot.botId, now))
  // At noon, so that the morning before counts as read at any time of day.
  haveRead(bot, new Date(now - 8 * dayMs).setHours(12))
  bot.ask({
    kind: "question",
    question: "Should I watch oysters, too? They are new at two stalls since Thursday.",
    choices: [{ label: "Yes, from tomorrow" }, { label: "No" }],
    allowText: true
  })
  // The document is saved while the ask is put together, so that the notice can carry what `save`
  // returns.
  bot.ask({
    kind: "notice",
    text: "The prices of the week are written down. Cod is 12 % dearer than last Monday.",
    document: bot.save("prices.md", pricesOfWeek(bot.now), "The prices of the week")
  })
  saveFirstDocuments(bot)
  // Has to follow the change above that sets the threads: with fewer than two, reading their ids
  // would throw.
  bot.change(workspaceOfMarketWatcher(bot))
  return bot
}

/**
 * Hired ten days ago, with a trigger instead of a schedule. `folder` appears only in the words of
 * the approval; nothing is read from it here.
 */
function codeKeeper(now: number, folder: string): BotWriter {
  const bot = new BotWriter(
    named("code-keeper", 1, {
      name: "Code keeper",
      role: "Looks after the web shop",
      assignment: "Keep the tests of the web shop green",
      now: now - 10 * dayMs
    }),
    now - 40 * 60 * 1000
  )
  bot.change({
    triggers: [
      {
        id: "failed-checks",
        threadId: bot.state.orchestrator.id,
        paused: false,
        title: "Repair failed checks",
        does: "Looks why a check has failed, and repairs it.",
        source: "github",
        eventType: "check_run.failed",
        lastFiredAt: now - dayMs
      }
    ],
    threads: [
      pastThread(bot, {
        title: "Deposit for returned jars",
        at: now - dayMs,
        task: "Find out how other shops take a deposit for jars.",
        result: "Most add 50 cents to the price, and give it back at the stall."
      })
    ]
  })
  bot.ask({
    kind: "approval",
    source: "code_session",
    tool: "start",
    reason: `to see why the tests in ${folder} are slow`,
    choices: [],
    suggested: "allow"
  })
  bot.ask({
    kind: "plugin",
    botName: "Code keeper",
    plugin: {
      pluginId: "test-times",
      version: "1",
      name: "Test times",
      summary: "Remembers how long each test takes",
      tools: [{ name: "read_times", changesThings: false }]
    }
  })
  return bot
}

/**
 * A bot that isn't hired yet: it is a draft, and its hiring scene stands still until the user
 * answers the ask.
 */
function postOffice(now: number): BotWriter {
  const drafted = named("post-office", 8, {
    name: "Post office",
    role: "Answers suppliers",
    assignment: "Answer what suppliers ask, and ask me before anything is promised",
    now: now - 20 * 60 * 1000
  })
  const bot = new BotWriter(drafted, now - 15 * 60 * 1000)
  bot.change({ hireStatus: "draft" })
  // The id is kept because the paused scene below has to name the ask it waits for.
  const inboxItemId = bot.ask({
    kind: "hire",
    botName: "Post office",
    role: "Answers suppliers",
    summary:
      "Reads the mail of suppliers. Answers what it knows, and asks before it promises anything.",
    fields: [
      { label: "Job", value: "Answer what suppliers ask" },
      { label: "Reports", value: "On Fridays" }
    ],
    apps: [
      {
        server: "gmail",
        name: "Gmail",
        onItsOwn: ["search_messages", "read_message"],
        asksFirst: ["send_message"],
        why: "to answer suppliers"
      }
    ]
  })
  // `dueAt` is null as no time moves this step on; it is tied to the inbox item instead. `memory`
  // holds the answers given so far, and they agree with the fields of the ask.
  const running = {
    scene: "findSomebody",
    step: "decide",
    dueAt: null,
    waitsFor: inboxItemId,
    memory: { job: "answers suppliers", often: "On Fridays" }
  }
  // `running` lies beside `state` in the record, not inside it, so the record is replaced by a
  // copy that has it.
  bot.bot = { ...bot.bot, running: [running] }
  return bot
}

/**
 * Swaps the random id and the seed 0 of `newBot` for fixed ones. The order of the spread matters:
 * put last, it would win again. Other places rely on these ids, such as the chief's turns, which
 * name `market-watcher`.
 */
const named = (
  botId: string,
  avatarSeed: number,
  bot: Omit<Parameters<typeof newBot>[0], "taken">
): StoredBot => ({ ...newBot({ ...bot, taken: [] }), botId, avatarSeed })

interface PastThread {
  readonly title: string
  readonly at: number
  readonly task: string
  readonly result: string
}

/**
 * Makes a worker thread whose work is over: it starts out idle with a finished report, and is then
 * given its task and result at the same time `at`.
 */
function pastThread(bot: BotWriter, { title, at, task, result }: PastThread): BotThread {
  const id = bot.startThread({
    title,
    kind: "worker",
    status: "idle",
    updatedAt: at,
    lastReport: { headline: "Done", end: "done" }
  })
  bot.brief(id, task, says(result), at)
  // Looked up after the briefing, so that the caller gets the thread as it stands then.
  return bot.thread(id)!
}
