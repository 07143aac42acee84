import { createContext, useContext, useState, type ReactNode } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import { createLateComponent } from "../../../base/design-system/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import type { NewsArticleDialogProps } from "./NewsArticleDialog.tsx"

type OpenNewsArticle = (article: MessageReference) => void

const OpenNewsArticleContext = createContext<OpenNewsArticle | null>(null)

const NewsArticleDialog = createLateComponent<NewsArticleDialogProps>(
  async () => (await import("./NewsArticleDialog.tsx")).NewsArticleDialog
)

/** Lets whatever names an article in the answer below open it here. */
export function NewsArticles({ children }: { readonly children: ReactNode }) {
  const message = useMessageContext()
  const [article, setArticle] = useState<MessageReference | null>(null)
  return (
    <OpenNewsArticleContext value={message && setArticle}>
      {children}
      {message && article && (
        <NewsArticleDialog reference={article} message={message} onClose={() => setArticle(null)} />
      )}
    </OpenNewsArticleContext>
  )
}

/** Null where there is no answer around: who has an answer may read its articles. */
export const useOpenNewsArticle = (): OpenNewsArticle | null => useContext(OpenNewsArticleContext)
