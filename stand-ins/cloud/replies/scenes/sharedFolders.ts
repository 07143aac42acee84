import { findFolderTask, folderTasks } from "../../workspace/tasks/folderTasks.ts"
import type { Scene } from "./Scene.ts"

/** Work in folders of the asker's computer. `ComputerAnswers` makes the calls, and writes what comes of them. */
export const sharedFolders: Scene = {
  name: "shared folders",
  asksFor: new RegExp(folderTasks.map(({ asksFor }) => asksFor.source).join("|"), "i"),
  title: (question) => findFolderTask(question)?.title ?? "Your folders",
  answer(answer, { hasComputer }) {
    if (hasComputer) answer.leaveOpen()
    else answer.say("I can't reach your computer from this chat.")
  },
  goOn: (answer) => void answer.leaveOpen()
}
