import { aClientEnv } from "./aClientEnv.ts"
import { answerService } from "./answerService.ts"
import { aSession } from "./aSession.ts"

/** The least that a page of somebody signed in asks for. */
export const answerForExamples = (): readonly string[] =>
  answerService({
    "user.session": () => aSession(),
    "client.env": () => aClientEnv(),
    "settings.get": () => ({
      appName: { value: null },
      customLogo: { value: null },
      chatTabEnabled: { value: true },
      codeTabEnabled: { value: false },
      workTabEnabled: { value: true },
      chatToolMemoriesEnabled: { value: true },
      knowledgeBaseEnabled: { value: true },
      oskaCodeLocalEnabled: { value: false },
      oskaWorkLocalFolderEnabled: { value: false }
    })
  })
