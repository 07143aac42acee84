/*
 * Builds what stands behind one person's coding in one organization and joins it to the routes.
 * Turns work on the sessions and projects, the queue works on sessions and turns, and the route
 * groups share these same objects through one Coding record. Turns are settled before each answer,
 * and followers can have them settled too.
 */
import type { Clock } from "../base/Clock.ts"
import type { StoredFiles } from "../files/StoredFiles.ts"
import type { Account } from "../people/Account.ts"
import { codeRouter } from "./codeRouter.ts"
import { codingData, isFirstOrganization } from "./codingData.ts"
import { firstSessionsOf } from "./first-sessions/firstSessions.ts"
import { GitProviderPage } from "./git-providers/GitProviderPage.ts"
import { CodeProjects } from "./projects/CodeProjects.ts"
import { attachments } from "./routes/attachments.ts"
import { gitCheckoutsOf } from "./routes/checkouts.ts"
import { elsewhere } from "./routes/elsewhere.ts"
import { gitProvider, incident } from "./routes/gitProvider.ts"
import { projects } from "./routes/projects.ts"
import { sessionChanges } from "./routes/sessionChanges.ts"
import { sessionConfig } from "./routes/sessionConfig.ts"
import { sessionLists } from "./routes/sessionLists.ts"
import { sessionResults } from "./routes/sessionResults.ts"
import { sessionTurns } from "./routes/sessionTurns.ts"
import { sessionWork } from "./routes/sessionWork.ts"
import { CodeSessions } from "./sessions/CodeSessions.ts"
import { Followers } from "./sessions/Followers.ts"
import { QueuedMessages } from "./turns/QueuedMessages.ts"
import { Turns } from "./turns/Turns.ts"

/** What the parts of one person's coding know of each other. */
export interface Coding {
  readonly account: Account
  readonly files: StoredFiles
  readonly now: () => number
  /**
   * A function, so the value can be asked for anew instead of being fixed when the router is made.
   */
  readonly timesLonger: () => number
  readonly projects: CodeProjects
  readonly sessions: CodeSessions
  readonly turns: Turns
  readonly queue: QueuedMessages
  readonly followers: Followers
}

/** Answers all that one person's app asks about coding in one organization. */
export function makeCodeRouter(
  account: Account,
  files: StoredFiles,
  clock: Clock,
  timesLonger: () => number,
  providerPage = new GitProviderPage()
) {
  // Taken off the clock and handed round alone, so it must work without its object.
  const { now } = clock
  // Only the first organization begins with sessions. Any other gets a function that gives an
  // empty list.
  const sessions = new CodeSessions(
    codingData(account),
    now,
    isFirstOrganization(account) ? firstSessionsOf(account.person.id) : () => []
  )
  const ownProjects = new CodeProjects(account)
  const turns = new Turns(sessions, ownProjects, clock, timesLonger)
  // A follower may listen for long without sending a request, and requests are what otherwise
  // settle the turns.
  const followers = new Followers(sessions, clock, () => turns.settle())
  const coding: Coding = {
    account,
    files,
    now,
    timesLonger,
    projects: ownProjects,
    sessions,
    turns,
    queue: new QueuedMessages(sessions, turns),
    followers
  }
  // In each group the later spreads win: a route named both in elsewhere and in a group made from
  // coding is answered by the latter. The spread of elsewhere has to stay first, or it would take
  // over routes that are served here.
  return codeRouter(
    {
      sessions: {
        ...elsewhere.sessions,
        ...sessionLists(coding),
        ...sessionChanges(coding),
        ...sessionTurns(coding),
        ...sessionWork(coding),
        ...sessionResults(coding)
      },
      git: { checkouts: ({ sessionId }) => gitCheckoutsOf(coding, sessionId) },
      attachments: attachments(coding),
      notifications: {
        events: ({ lastEventId }, gone) => followers.followNews(lastEventId, gone)
      },
      projects: { ...elsewhere.projects, ...projects(coding) },
      projectLinks: elsewhere.projectLinks,
      hosts: {
        ...elsewhere.hosts,
        // Stands after the spread and so replaces a list from elsewhere. Its one kind is the
        // hostKind that the tests put in their orders.
        list: () => ({
          currentHostKind: "cloud-sandbox",
          hosts: [{ kind: "cloud-sandbox", supportsAgents: true }]
        })
      },
      sessionConfig: { ...elsewhere.sessionConfig, ...sessionConfig(coding) },
      gitProvider: gitProvider(account, providerPage),
      incident,
      pendingAsks: elsewhere.pendingAsks,
      imports: elsewhere.imports
    },
    () => turns.settle()
  )
}
