import {
  AFP_SOURCE_NAME,
  DOCLIB_SPECIAL_URI,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  KNOWLEDGE_BASE_SPECIAL_URI,
  KNOWLEDGE_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  type MessageReference
} from "#shared/records/chat/index.ts"
import type { Scene } from "./Scene.ts"
import { searchWeb } from "./tools.ts"

/** One source of each kind. The next answer has searched, but cites nothing. */
export const sources: Scene = {
  name: "sources",
  asksFor: /sources?|where do you know|news/i,
  goesOnWith: /sure|more|else|really/i,
  title: "What we know about the milk price",
  answer(answer, { earlier }) {
    if (earlier % 2 === 1) {
      answer
        .use(searchWeb("milk price forecast autumn", [web].map(toResult), 1600))
        .sources([{ ...web, title: "Forecast for the autumn" }])
        .say(
          "I looked for a forecast and found only guesses. Nobody says a number for the autumn yet."
        )
      return
    }
    answer
      .use(searchWeb("milk price April", [web].map(toResult), 1600))
      .show({
        type: "afp_search_result",
        articleId: news.url,
        title: news.title,
        description: news.description,
        date: news.date,
        meta: { uri: "afp-20260428-milk" }
      })
      .sources([news, memory, library, knowledge, web])
      .say("The price fell for the second month in a row")
      .cite(1)
      .say(", and the exchange expects it to stay there until June")
      .cite(5)
      .say(". You told me that you pay your farmers two cents above the average")
      .cite(2)
      .say(". Your contract lets you follow the market each quarter")
      .cite(3)
      .say(", and your handbook says who has to agree")
      .cite(4)
      .say(".")
  }
}

const news = {
  id: 1,
  title: "Milk price falls again in April",
  source: AFP_SOURCE_NAME,
  url: "newsml.afp.com.20260428T081500Z.milk",
  date: "2026-04-28",
  description: "Dairies pay 46.6 cents on average, 0.8 less than in March.",
  snippets: ["The price fell for the second month in a row."]
} satisfies MessageReference

const memory: MessageReference = {
  id: 2,
  title: "Pays farmers two cents above the average",
  source: MEMORIES_SOURCE_NAME
}

const library: MessageReference = {
  id: 3,
  title: "Milk contract 2026.pdf",
  source: DOCUMENT_LIBRARY_SOURCE_NAME,
  url: `${DOCLIB_SPECIAL_URI.prefix}contracts/milk-contract-2026`,
  snippets: ["§ 4: The price may follow the market at the beginning of each quarter."],
  metadata: { library_id: "contracts", library_name: "Contracts" }
}

const knowledge: MessageReference = {
  id: 4,
  title: "Who decides what",
  source: KNOWLEDGE_SOURCE_NAME,
  url: `${KNOWLEDGE_BASE_SPECIAL_URI.prefix}handbook/decisions.md`,
  snippets: ["Prices that we pay: Nora and one of the farmers."]
}

const web = {
  id: 5,
  title: "Dairy futures, week 18",
  source: "dairyexchange.example",
  url: "https://dairyexchange.example/reports/2026-18",
  description: "Contracts for June close at 46.4 cents.",
  snippets: ["Contracts for June close at 46.4 cents."]
} satisfies MessageReference

const toResult = ({ title, url }: typeof web) => ({ title, url })
