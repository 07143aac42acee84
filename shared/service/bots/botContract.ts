/*
 * Joins the route tables of the neighboring modules into one plain object, without handlers of its
 * own. Its keys are the group names that clients see, and `ContractRouter` turns each route below
 * them into a procedure type by its kind.
 */
import type { ContractRouter } from "../ContractRouter.ts"
import { computerRoutes } from "./computer.ts"
import { desktopRoutes } from "./desktop.ts"
import { documentRoutes, projectDriveRoutes } from "./documents.ts"
import { fileRoutes } from "./files.ts"
import { inboxRoutes } from "./inbox.ts"
import { instructionRoutes } from "./instructions.ts"
import { kivetRoutes } from "./kivets.ts"
import { pluginRoutes } from "./plugins.ts"
import { projectInboxRoutes, projectRoutes } from "./projects.ts"
import { routineRoutes } from "./routines.ts"
import { sessionRoutes, streamRoutes, threadRoutes } from "./threads.ts"

/** All that pages and main process ask of the service about a user's bots. */
export const botContract = {
  kivets: kivetRoutes,
  threads: threadRoutes,
  stream: streamRoutes,
  sessions: sessionRoutes,
  files: fileRoutes,
  plugins: pluginRoutes,
  inbox: inboxRoutes,
  desktop: desktopRoutes,
  documents: documentRoutes,
  instructions: instructionRoutes,
  routines: routineRoutes,
  computer: computerRoutes,
  projects: projectRoutes,
  projectDrive: projectDriveRoutes,
  projectInbox: projectInboxRoutes
}

/**
 * Inferred from the value, so a group added above reaches `BotRouter` without a second list.
 */
export type BotContract = typeof botContract
/** What clients are typed with. */
export type BotRouter = ContractRouter<BotContract>
