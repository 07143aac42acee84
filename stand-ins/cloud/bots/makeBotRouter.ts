/*
 * Wires up everything that answers bot requests for one account: storage, threads, documents,
 * projects and a route for each part of the contract. Stores tell others of changes through one
 * shared emitter. Sample content is made by callbacks handed to the stores, not on the spot, and
 * only the default workspace of the first organization gets the full set.
 */
import { EventEmitter } from "node:events"
import { homedir } from "node:os"
import { botContract, type BotRouter } from "#shared/service/bots/botContract.ts"
import { botProcedures } from "#shared/service/bots/botProcedures.ts"
import type { Clock } from "../base/Clock.ts"
import { serveContract } from "../base/serveContract.ts"
import { isFirstOrganization } from "../coding/codingData.ts"
import type { StoredFiles } from "../files/StoredFiles.ts"
import type { Account } from "../people/Account.ts"
import { Bots } from "./Bots.ts"
import { BotStore } from "./BotStore.ts"
import { BotComputer } from "./computer/BotComputer.ts"
import { BotDrive } from "./documents/BotDrive.ts"
import { chiefOf, firstBots } from "./firstBots.ts"
import { firstProjects } from "./projects/firstProjects.ts"
import { ProjectStore } from "./projects/ProjectStore.ts"
import { computer } from "./routes/computer.ts"
import { desktop } from "./routes/desktop.ts"
import { documents } from "./routes/documents.ts"
import { inbox } from "./routes/inbox.ts"
import { instructions } from "./routes/instructions.ts"
import { kivets } from "./routes/kivets.ts"
import { plugins } from "./routes/plugins.ts"
import { projectDrive, projectInbox, projects } from "./routes/projects.ts"
import { routines } from "./routes/routines.ts"
import { sessions, stream } from "./routes/stream.ts"
import { threads } from "./routes/threads.ts"
import { uploads } from "./routes/uploads.ts"
import { BotThreads } from "./threads/BotThreads.ts"

/** Answers all that one person's app asks about bots in one workspace. */
export function makeBotRouter(
  account: Account,
  files: StoredFiles,
  clock: Clock,
  timesLonger: () => number
): BotRouter {
  const { now } = clock
  const isFirst = isFirstOrganization(account) && account.workspace.isDefault
  const data = account.here.within("bots")
  // Zero lifts Node's limit on listeners, so many of them on one event cause no warning.
  const changes = new EventEmitter<Record<string, []>>().setMaxListeners(0)
  const botThreads = new BotThreads(data, changes, clock, timesLonger)
  // The callback uses `drive`, which is declared further down. It therefore must not reach that
  // line before this function has got past the declaration, or it throws a ReferenceError.
  const store = new BotStore(data, changes, () => {
    // Elsewhere a workspace begins with the chief alone, hired at this moment.
    const first = isFirst ? firstBots(now(), `${homedir()}/web-shop`) : [chiefOf(now())]
    // The turns and documents that the writers have piled up are put to use here, as the store is
    // given nothing but the bare records.
    for (const turn of first.flatMap(({ turns }) => turns)) botThreads.begin(turn)
    for (const document of first.flatMap(({ saved }) => saved)) drive.write(document)
    return first.map(({ bot }) => bot)
  })
  // Drive and store need each other: the store's callback writes to the drive, and the drive
  // reports back to the store by a bot's id. The arrow function looks up `store` when it is
  // called.
  const drive = new BotDrive(data, (botId) => store.noteDocuments(botId))
  const bots = new Bots(store, botThreads, drive, clock, timesLonger)
  // Outside the first workspace the list begins empty, which is still a list and gets stored as
  // such.
  const ownProjects = new ProjectStore(account, now, (people) =>
    isFirst ? firstProjects(people, now()) : []
  )
  return serveContract(
    botContract,
    {
      kivets: kivets(bots),
      threads: threads(bots, files),
      stream: stream(bots),
      sessions: sessions(bots),
      files: uploads(account, files),
      plugins: plugins(account, bots),
      inbox: inbox(bots),
      desktop: desktop(bots),
      documents: documents(bots),
      instructions: instructions(bots),
      routines: routines(bots),
      computer: computer(bots, new BotComputer(data, bots)),
      projects: projects(ownProjects, timesLonger),
      projectDrive: projectDrive(ownProjects),
      projectInbox: projectInbox(ownProjects)
    },
    () => bots.settle(),
    botProcedures
  )
}
