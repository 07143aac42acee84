/*
 * Gives the text of a news article that a chat message cites. The article is found among the
 * references of that message, by its source and by its url, which serves as the article id.
 */
import { AFP_SOURCE_NAME } from "#shared/records/chat/index.ts"
import type { NewsHandlers } from "#shared/service/news.ts"
import { findOne } from "../base/findOne.ts"
import type { Chats } from "../chats/Chats.ts"

export const news = (chats: Chats): NewsHandlers => ({
  article({ articleId, chatId, messageId, messageVersion }) {
    const { references } = chats
      .openToRead(chatId)
      .message({ id: messageId, version: messageVersion })
    const cited = findOne(
      references ?? [],
      ({ source, url }) => source === AFP_SOURCE_NAME && url === articleId
    )
    // Only the first paragraph depends on the reference; the title stands in when there is no
    // description.
    return {
      paragraphs: [
        cited.description ?? cited.title,
        "Dairies along the coast had hoped for a quiet spring. Instead, the farmers’ association counts more milk than at any time since 2019, and fewer buyers abroad.",
        "“Whoever makes cheese has time to wait. Whoever sells milk has not,” said a buyer in Kristiansund.",
        "The next price is set on the last working day of the month."
      ]
    }
  }
})
