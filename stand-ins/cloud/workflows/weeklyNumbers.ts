/*
 * Scripts the run of a workflow from fixed texts and a few values that the person gives. `begin`
 * chains the steps up to a form about two returns. `goOn` takes over with an answer: the reason
 * from the form goes into a request to create a file, and the reply to that request leads to the
 * report and the end. Neither method stores anything here, so a later stage knows only its
 * `question` and `answer`.
 */
import { isRecord } from "#shared/helpers/json-schema/index.ts"
import type { WorkflowTodo } from "#shared/records/workflows/index.ts"
import type { Workflow } from "./Workflow.ts"

/** The farm shop's week: a form before it begins, a question in its middle, and one about a file. */
export const weeklyNumbers: Workflow = {
  workflowVersionId: "weekly-numbers-3",
  name: "Weekly numbers",
  inputSchema: {
    type: "object",
    required: ["week", "till"],
    properties: {
      week: { type: "string", format: "date", title: "First day of the week" },
      till: { type: "string", enum: ["Farm shop", "Market stall"], title: "Till" },
      hasComparison: {
        type: "boolean",
        title: "Compare with the week before",
        default: true
      }
    }
  },
  begin(run, input) {
    const { week, till } = readInput(input)
    run
      .plan(planAt(0))
      .wait(400)
      .work(`Open the till of the ${till.toLowerCase()}`, 1600)
      .use({ type: "read", uri: `tills/${week}/sales.csv`, offset: 0, linesRead: 412 }, 900)
      .use({ type: "read", uri: `tills/${week}/returns.csv`, offset: 0, linesRead: 9 }, 700)
      .run(`python3 sum.py --week ${week} --by day`, salesByDay, 2600)
      .plan(planAt(1))
      .wait(300)
      .ask({
        type: "object",
        title: "Two returns have no reason",
        description: "Both are from Thursday: 1 kg of mountain cheese and three jars of honey.",
        required: ["reason"],
        properties: {
          reason: {
            type: "string",
            title: "What was it?",
            enum: ["Spoilt", "Wrong price", "Customer changed their mind"]
          },
          note: { type: "string", title: "Note for the books", maxLength: 200 }
        }
      })
  },
  // Question 0 is the form from `begin`. Any other number is taken for the request to create the
  // file, so a further question needs a branch of its own before the last part.
  goOn(run, question, answer) {
    if (question === 0) {
      const { reason, note } = readAnswer(answer)
      run.wait(300).askToUse(
        {
          type: "create",
          uri: "books/returns.md",
          content: `# Returns\n\n- Mountain cheese, 1 kg: ${reason}\n- Honey, 3 jars: ${reason}\n${note}`
        },
        "The accountant reads the books tonight."
      )
      return
    }
    // Only the exact text "allow" is a yes. A missing field, another word or an answer that is no
    // record counts as a no, and the report is still written.
    const isAllowed = readText(answer, "confirmation", "") === "allow"
    run
      .goOnWithFile(isAllowed, 900)
      .plan(planAt(2))
      .delegate("Check the totals", ["Add up the cash", "Add up the cards", "Compare"], 900)
      .run("python3 report.py --format table", report, 1800)
      .plan(planAt(3))
      .say(`The week brought **€4,812.40**, €316 more than the one before. Saturday was the best day.

| Day | Sales |
| --- | ---: |
| Thursday | €1,020.10 |
| Friday | €1,284.90 |
| Saturday | €2,507.40 |

${isAllowed ? "Both returns are in the books." : "The returns are not in the books: you did not want that."}`)
      .finish()
  }
}

const titles = ["Read the till", "Settle the returns", "Write the report"]

/** The list once so many of its things are done. */
const planAt = (done: number): WorkflowTodo[] =>
  titles.map((title, index) => ({
    title,
    status: index < done ? "done" : index === done ? "in_progress" : "todo"
  }))

/**
 * These figures must agree with the other texts: 121 + 146 + 145 receipts are the 412 of `report`
 * and of the lines read, and the sales add up to 4,812.40.
 */
const salesByDay = `day        receipts      sales
Thursday        121   1,020.10
Friday          146   1,284.90
Saturday        145   2,507.40
2 returns without a reason`

const report = `wrote books/week.md
412 receipts, 2 returns, 4,812.40 EUR`

/**
 * An empty string counts as missing, so a field that was left blank gets the default, too.
 */
const readText = (input: unknown, field: string, otherwise: string): string => {
  const value = isRecord(input) ? input[field] : undefined
  return typeof value === "string" && value !== "" ? value : otherwise
}

const readInput = (input: unknown) => ({
  week: readText(input, "week", "this week"),
  till: readText(input, "till", "Farm shop")
})

const readAnswer = (input: unknown) => {
  // An empty note stays empty and adds nothing to the file. "Late" becomes "\nLate\n", which sets
  // it apart from the list by a blank line.
  const note = readText(input, "note", "")
  return { reason: readText(input, "reason", "no reason"), note: note && `\n${note}\n` }
}
