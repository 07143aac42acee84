import type { UserHandlers } from "#shared/service/user.ts"
import type { CloudData } from "../CloudData.ts"

const vocabulary = "user.dictationVocabulary"

export const user = (data: CloudData): UserHandlers => ({
  getDictationVocabulary: () => data.read(vocabulary, []),
  setDictationVocabulary: (words) => data.write(vocabulary, words)
})
