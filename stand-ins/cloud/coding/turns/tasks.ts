/*
 * Chooses by the words of a prompt what the agent does, and plays it as a fixed script. The script
 * chains its steps on a TurnWriter and takes commands, file names and test output from the order's
 * Workplace, so one script fits every project. Two scripts end with a question to the user; their
 * second half, goOn, takes the answer. Since a task can also be found by its name, that name is
 * enough to pick up the right second half later.
 */
import type { CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { TurnWriter } from "./TurnWriter.ts"
import type { Workplace } from "./workplaces.ts"

/** What the agent is asked to do, and where. */
export interface Order {
  readonly prompt: string
  readonly place: Workplace
  /** The turn broke off before, and is tried again. */
  readonly isRetry: boolean
  /** Of the next pull request. */
  readonly number: number
}

/** Something that one can ask the agent for. */
export interface Task {
  readonly name: string
  /** Words in the prompt that choose it. */
  readonly words: RegExp
  /**
   * Returns nothing: all that the task does goes into the turn. A task whose work ends by asking
   * needs goOn as well, or the answer leads nowhere.
   */
  readonly work: (turn: TurnWriter, order: Order) => void
  /** Once the user has answered what the agent wanted to know. */
  readonly goOn?: (turn: TurnWriter, answer: CallbackAnswer, order: Order) => void
}

const release: Task = {
  name: "release",
  words: /\b(?:deploy|release|publish|roll out|ship)\b/i,
  // Only the tests run here. The release command is merely shown for permission, and goOn runs the
  // same place.release, so what the user agrees to is what is carried out.
  work(turn, { place }) {
    turn
      .think("This reaches people at once. Tests first, and then I ask.")
      .run(place.test, { prints: place.whole, takesMs: 4000 })
      .say("All tests pass on `main`. The next command changes what your customers see.")
      .askPermission(
        {
          toolName: "bash",
          kind: "shell",
          display: { summary: "Release the newest version", content: place.release },
          detail: { kind: "shell", command: place.release }
        },
        "It can be taken back, but not unseen."
      )
  },
  goOn(turn, answer, { place }) {
    if (isRefusal(answer)) {
      turn.say("Then I leave it as it is. `main` is ready whenever you are.")
      return
    }
    turn
      .run(place.release, { prints: "Uploaded 3 files\nHealthy after 11 s", takesMs: 6000 })
      .say("It's out, and it answers. If anything looks wrong, ask me to take it back.")
      .suggest("Write down what has changed since the last release")
  }
}

const chooseFirst: Task = {
  name: "choose first",
  words: /\b(?:which|choose|decide|either)\b/i,
  // Reads but edits nothing before the answer, which keeps the later "Nothing has changed so far"
  // true.
  work(turn, { place }) {
    turn
      .read(place.file, place.lines)
      .say("Both ways work with what is there. They differ in what they cost you later.")
      .askQuestions({
        question: "How should I go about it?",
        context: `It concerns \`${place.file}\` and everything that calls it.`,
        options: ["The small change (Recommended)", "The thorough one"],
        optionDescriptions: [
          "One file, done today. The old names stay.",
          "Eleven files, new names everywhere, and a migration."
        ],
        recommendedOptions: [true, false]
      })
  },
  goOn(turn, answer, { place, number }) {
    // One question was asked, so only the first answer counts. A canceled answer, one without
    // answers and an empty list all leave chosen undefined.
    const [chosen] = "answers" in answer && !answer.canceled ? answer.answers : []
    if (!chosen) {
      turn.say("No decision is fine, too. Nothing has changed so far.")
      return
    }
    turn
      .say(`**${chosen.answer}** it is.`)
      .edit(place.file, place.line, place.before, place.after)
      .run(place.test, { prints: place.whole })
      .open({ title: place.cause, number })
      .say("\n\nDone, tested, and waiting for your review.")
  }
}

const breakOff: Task = {
  name: "break off",
  words: /\b(?:trouble|overload|break off)\b/i,
  work(turn, { place, isRetry }) {
    turn.read(place.file, place.lines)
    // The first try fails on purpose after reading the file. Without the check of isRetry, each
    // further try would fail in the same way.
    if (isRetry) turn.say("Back again. The file is fine, and nothing was lost.")
    else turn.fail("The model has too much to do just now. Try again in a moment.", "overloaded")
  }
}

const fixTheTest: Task = {
  name: "fix the test",
  words: /\b(?:fix|repair|failing|fails|broken|bug|wrong)\b/i,
  work(turn, { place, number }) {
    // The order tells the story: the tests print place.broken before the edit and place.whole
    // after it, and the pull request opens only once they pass.
    turn
      .think("I look at what fails before I touch anything.")
      .run(place.test, { prints: place.broken, takesMs: 4000, fails: true })
      .read(place.file, place.lines)
      .edit(place.file, place.line, place.before, place.after)
      .run(place.test, { prints: place.whole, takesMs: 4000 })
      .open({ title: place.cause, number })
      .say(`${place.cause}. It's one line in \`${place.file}\`, and all tests pass again.`)
      .suggest("Add a test for the next case like it")
  }
}

const addSomething: Task = {
  name: "add something",
  words: /\b(?:add|build|implement|create|write|make)\b/i,
  work(turn, { prompt, place, number }) {
    // The notes hold the whole prompt, while the title of the pull request gets only its first
    // words.
    const notes = `# What was asked for\n\n${prompt}\n\n- [x] Read what is there\n- [x] A first version, with tests\n- [ ] A look by somebody who uses it\n`
    turn
      .think("Small steps: what exists, what is missing, then a first version that runs.")
      .read(place.file, place.lines)
      .create("docs/next.md", notes)
      .run(place.test, { prints: place.whole, takesMs: 4000 })
      .open({ title: firstWords(prompt), number })
      .say(
        `A first version stands, and nothing that worked before has changed.\n\nI kept to the style of \`${place.file}\`. What is open stands in \`docs/next.md\`: mostly that somebody should use it for a day.`
      )
  }
}

/**
 * The empty pattern matches any prompt, even an empty one. That makes this the fallback, and it
 * has to stay last in the list.
 */
const lookAround: Task = {
  name: "look around",
  words: /(?:)/,
  work(turn, { place }) {
    turn
      .run("git log --oneline -3", {
        prints:
          "4e1c02a Round prices once, at the end\n9d7710b Say which file could not be read\n02af6c1 Update the lock file"
      })
      .read(place.file, place.lines)
      .say(
        `I had a look. The last changes were small, the tests of \`${place.file}\` cover what you ask about, and I'd start there.\n\nTell me to go ahead, or what to leave alone.`
      )
      .suggest("Go ahead, and fix what you find")
  }
}

/** The first whose words are in the prompt is what the agent does. */
const tasks: readonly Task[] = [
  release,
  chooseFirst,
  breakOff,
  fixTheTest,
  addSomething,
  lookAround
]

/**
 * Order decides when several match: "fix the release" is a release, for that comes before
 * fixTheTest. The last task matches everything, so the result is never undefined. The patterns
 * carry no g flag, with which test would remember its position between calls.
 */
export const chooseTask = (prompt: string): Task => tasks.find(({ words }) => words.test(prompt))!

/**
 * An unknown name gives lookAround, which has no goOn.
 */
export const findTask = (name: string): Task =>
  tasks.find((task) => task.name === name) ?? lookAround

/**
 * With an optionId, only "deny" refuses. Without one, anything but a true confirmed counts as a
 * refusal, so an unclear answer releases nothing.
 */
const isRefusal = (answer: CallbackAnswer): boolean =>
  "optionId" in answer ? answer.optionId === "deny" : !("confirmed" in answer && answer.confirmed)

/** A title for what begins with the text. */
export function firstWords(text: string): string {
  // Splits at a line break, or at white space after a full stop, exclamation or question mark,
  // which stays with its sentence: "Fix it. Then ship" gives "Fix it.", and the next line drops
  // the stop. Empty text gives an empty title.
  const [line = ""] = text.trim().split(/\n|(?<=[.!?])\s/)
  if (line.length <= 60) return line.replace(/[.!]$/, "")
  // Cuts at the last space up to index 60, so that no word is torn: with that space at index 57,
  // 57 characters stay before the ellipsis.
  return `${line.slice(0, line.lastIndexOf(" ", 60) || 60)} …`
}
