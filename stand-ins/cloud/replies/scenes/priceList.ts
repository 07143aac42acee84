import { ARTIFACT_FILE_PATH } from "#shared/records/chat-files/artifactFiles.ts"
import type { Scene } from "./Scene.ts"
import { runPython } from "./tools.ts"

/** Brings files along. One of them is too large to be given out. */
export const priceList: Scene = {
  name: "price list",
  asksFor: /price list/i,
  title: "Price list for June",
  suggestion: {
    title: "Make the price list for June",
    content: "Make the price list for June, with a letter to our customers."
  },
  answer(answer) {
    answer
      .use(
        runPython(
          { working: "Working out the new prices", done: "Worked out the new prices" },
          "python prices.py --from june",
          "3 cheeses, 6 % more on average",
          1400
        )
      )
      .say(
        "The new prices are 6 % higher on average. Here are the list, the letter and the orders that I used."
      )
    for (const [fileName, mimeType, size] of files) {
      answer.show({
        type: "file_url",
        fileName,
        mimeType,
        size,
        url: ARTIFACT_FILE_PATH + fileName
      })
    }
  }
}

const files = [
  ["price-list.csv", "text/csv", 73],
  ["letter-to-customers.md", "text/markdown", 73],
  ["all-orders.zip", "application/zip", 3_400_000_000]
] as const
