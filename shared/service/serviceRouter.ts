/*
 * Puts the routers of the separate areas under one router, and derives from it the names by which
 * clients call. The caller gives one object with the handlers of every area, and each area's
 * router function takes its own part of it. The types at the end are computed from the router's
 * type, so a new procedure in an area changes them without an edit here. A new area needs its
 * import, its handlers and its line in the router.
 */
import { agentRouter, type AgentHandlers } from "./agent.ts"
import { apiKeyRouter, type ApiKeyHandlers } from "./apiKey.ts"
import { appsRouter, type AppsHandlers } from "./apps.ts"
import { canvaRouter, type CanvaHandlers } from "./canva.ts"
import { chatRouter, type ChatHandlers } from "./chat.ts"
import { chatShareRouter, type ChatShareHandlers } from "./chatShare.ts"
import { chatWorkRouter, type ChatWorkHandlers } from "./chatWork.ts"
import { clientRouter, type ClientHandlers } from "./client.ts"
import { customEmojiRouter, type CustomEmojiHandlers } from "./customEmoji.ts"
import { desktopRouter, type DesktopHandlers } from "./desktop.ts"
import { eventRouter, type EventHandlers } from "./event.ts"
import { exportRouter, type ExportHandlers } from "./export.ts"
import { featureMetadataRouter, type FeatureMetadataHandlers } from "./featureMetadata.ts"
import { fileRouter, type FileHandlers } from "./file.ts"
import { integrationsRouter, type IntegrationsHandlers } from "./integrations.ts"
import { knowledgeBaseRouter, type KnowledgeBaseHandlers } from "./knowledgeBase.ts"
import { libraryRouter, type LibraryHandlers } from "./library.ts"
import { meetingNotesRouter, type MeetingNotesHandlers } from "./meetingNotes.ts"
import { memoriesRouter, type MemoriesHandlers } from "./memories.ts"
import { messageRouter, type MessageHandlers } from "./message.ts"
import { newsRouter, type NewsHandlers } from "./news.ts"
import { notificationsRouter, type NotificationsHandlers } from "./notifications.ts"
import { organizationRouter, type OrganizationHandlers } from "./organization.ts"
import { permissionRouter, type PermissionHandlers } from "./permission.ts"
import { personalizationRouter, type PersonalizationHandlers } from "./personalization.ts"
import { pluginsRouter, type PluginsHandlers } from "./plugins.ts"
import { principalsRouter, type PrincipalsHandlers } from "./principals.ts"
import { router } from "./procedures.ts"
import { projectRouter, type ProjectHandlers } from "./project.ts"
import { scheduledTaskRouter, type ScheduledTaskHandlers } from "./scheduledTask.ts"
import { sessionRouter, type SessionHandlers } from "./session.ts"
import { settingsRouter, type SettingsHandlers } from "./settings.ts"
import { skillsRouter, type SkillsHandlers } from "./skills.ts"
import { userRouter, type UserHandlers } from "./user.ts"
import { userMetadataRouter, type UserMetadataHandlers } from "./userMetadata.ts"
import { voiceRouter, type VoiceHandlers } from "./voice.ts"
import { workflowRouter, type WorkflowHandlers } from "./workflow.ts"
import { workspaceRouter, type WorkspaceHandlers } from "./workspace.ts"

/** By area, what answers the service's procedures. */
export interface ServiceHandlers {
  /**
   * Clients see the router's keys, not these. Changing a key here needs a change where
   * serviceRouter reads it, but leaves the paths alone.
   */
  readonly agent: AgentHandlers
  readonly apiKey: ApiKeyHandlers
  readonly apps: AppsHandlers
  readonly canva: CanvaHandlers
  readonly chat: ChatHandlers
  readonly chatShare: ChatShareHandlers
  readonly chatWork: ChatWorkHandlers
  readonly client: ClientHandlers
  readonly customEmoji: CustomEmojiHandlers
  readonly desktop: DesktopHandlers
  readonly event: EventHandlers
  /**
   * A reserved word may stand as a property name, here and in handlers.export, though a variable
   * could not be called so.
   */
  readonly export: ExportHandlers
  readonly featureMetadata: FeatureMetadataHandlers
  readonly file: FileHandlers
  readonly integrations: IntegrationsHandlers
  readonly knowledgeBase: KnowledgeBaseHandlers
  readonly library: LibraryHandlers
  readonly meetingNotes: MeetingNotesHandlers
  readonly memories: MemoriesHandlers
  readonly message: MessageHandlers
  readonly news: NewsHandlers
  readonly notifications: NotificationsHandlers
  readonly organization: OrganizationHandlers
  readonly permission: PermissionHandlers
  readonly personalization: PersonalizationHandlers
  readonly plugins: PluginsHandlers
  readonly principals: PrincipalsHandlers
  readonly project: ProjectHandlers
  /**
   * A handler's name may differ from its procedure's: triggeredExecutionStatus answers
   * "scheduledTask.getTriggeredExecutionStatus".
   */
  readonly scheduledTask: ScheduledTaskHandlers
  readonly session: SessionHandlers
  readonly settings: SettingsHandlers
  /**
   * Not every procedure has a handler: "skills.trackLocalSkillEvent" checks its input and then
   * does nothing.
   */
  readonly skills: SkillsHandlers
  readonly user: UserHandlers
  readonly userMetadata: UserMetadataHandlers
  readonly voice: VoiceHandlers
  readonly workflow: WorkflowHandlers
  /**
   * The compiler refuses a router that reads an area missing here, yet an area that stands here
   * and is left out of the router goes unnoticed and can't be called.
   */
  readonly workspace: WorkspaceHandlers
}

/** All of the service's procedures. Clients take the type alone. */
export const serviceRouter = (handlers: ServiceHandlers) =>
  router({
    agent: agentRouter(handlers.agent),
    apiKey: apiKeyRouter(handlers.apiKey),
    apps: appsRouter(handlers.apps),
    canva: canvaRouter(handlers.canva),
    chat: chatRouter(handlers.chat),
    chatShare: chatShareRouter(handlers.chatShare),
    chatWork: chatWorkRouter(handlers.chatWork),
    client: clientRouter(handlers.client),
    customEmoji: customEmojiRouter(handlers.customEmoji),
    desktop: desktopRouter(handlers.desktop),
    event: eventRouter(handlers.event),
    export: exportRouter(handlers.export),
    featureMetadata: featureMetadataRouter(handlers.featureMetadata),
    file: fileRouter(handlers.file),
    integrations: integrationsRouter(handlers.integrations),
    knowledgeBase: knowledgeBaseRouter(handlers.knowledgeBase),
    library: libraryRouter(handlers.library),
    meetingNotes: meetingNotesRouter(handlers.meetingNotes),
    memories: memoriesRouter(handlers.memories),
    message: messageRouter(handlers.message),
    news: newsRouter(handlers.news),
    notifications: notificationsRouter(handlers.notifications),
    organization: organizationRouter(handlers.organization),
    permission: permissionRouter(handlers.permission),
    personalization: personalizationRouter(handlers.personalization),
    plugins: pluginsRouter(handlers.plugins),
    principals: principalsRouter(handlers.principals),
    project: projectRouter(handlers.project),
    scheduledTask: scheduledTaskRouter(handlers.scheduledTask),
    session: sessionRouter(handlers.session),
    settings: settingsRouter(handlers.settings),
    skills: skillsRouter(handlers.skills),
    user: userRouter(handlers.user),
    userMetadata: userMetadataRouter(handlers.userMetadata),
    voice: voiceRouter(handlers.voice),
    workflow: workflowRouter(handlers.workflow),
    workspace: workspaceRouter(handlers.workspace)
  })

/**
 * Taken from the function's return type, so nothing has to be called, and a type-only import
 * brings no server code into a client.
 */
export type ServiceRouter = ReturnType<typeof serviceRouter>

/**
 * The router's own record of what it holds, keyed by area and below that by procedure. Reading it
 * from _def ties this to the inner shape of tRPC's routers.
 */
type Areas = ServiceRouter["_def"]["record"]

/** A procedure as clients name it, such as "settings.get". */
export type ProcedurePath = {
  /**
   * For each area the mapped type builds a union of its paths: session gives
   * "session.setActiveOrganization" | "session.setActiveWorkspace". Indexing with keyof Areas then
   * drops the object and joins the unions of the areas into one. Extract keeps the string keys,
   * since a symbol can't stand in a template. Just two levels are named, so a router nested inside
   * an area would appear by its own name, without its procedures.
   */
  [Area in keyof Areas]: `${Area}.${Extract<keyof Areas[Area], string>}`
}[keyof Areas]
