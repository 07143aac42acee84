// Written by `npm run generate`.
import pagesBaseCodeEditorWordsModuleTexts from "../base/code-editor/words/module-texts/nl.json" with { type: "json" }
import pagesBaseDirectoryEditor from "../base/directory-editor/nl.json" with { type: "json" }
import pagesBaseDownloads from "../base/downloads/nl.json" with { type: "json" }
import pagesBotsAsksInbox from "../bots/asks/inbox/nl.json" with { type: "json" }
import pagesBotsAsks from "../bots/asks/nl.json" with { type: "json" }
import pagesBotsAsksProjects from "../bots/asks/projects/nl.json" with { type: "json" }
import pagesBotsDocuments from "../bots/documents/nl.json" with { type: "json" }
import pagesBotsFacesNames from "../bots/faces/names/nl.json" with { type: "json" }
import pagesBotsFaces from "../bots/faces/nl.json" with { type: "json" }
import pagesBotsFacesPortrait from "../bots/faces/portrait/nl.json" with { type: "json" }
import pagesBotsPostedPages from "../bots/posted-pages/nl.json" with { type: "json" }
import pagesBotsProjectsClient from "../bots/projects/client/nl.json" with { type: "json" }
import pagesBotsProjectsRows from "../bots/projects/rows/nl.json" with { type: "json" }
import pagesBotsThreadApps from "../bots/thread/apps/nl.json" with { type: "json" }
import pagesBotsThread from "../bots/thread/nl.json" with { type: "json" }
import pagesCodingComposer from "../coding/composer/nl.json" with { type: "json" }
import pagesCodingDocks from "../coding/docks/nl.json" with { type: "json" }
import pagesCodingDocksPullRequests from "../coding/docks/pull-requests/nl.json" with { type: "json" }
import pagesCodingGoals from "../coding/goals/nl.json" with { type: "json" }
import pagesCodingLiveApps from "../coding/live-apps/nl.json" with { type: "json" }
import pagesCodingLoops from "../coding/loops/nl.json" with { type: "json" }
import pagesCodingProjectSetupDialog from "../coding/project-setup/dialog/nl.json" with { type: "json" }
import pagesCodingProjectSetupPlacement from "../coding/project-setup/placement/nl.json" with { type: "json" }
import pagesCodingProjectSetupRepositories from "../coding/project-setup/repositories/nl.json" with { type: "json" }
import pagesCodingProjectsAvatars from "../coding/projects/avatars/nl.json" with { type: "json" }
import pagesCodingProjects from "../coding/projects/nl.json" with { type: "json" }
import pagesCodingSessionLists from "../coding/session-lists/nl.json" with { type: "json" }
import pagesCodingThread from "../coding/thread/nl.json" with { type: "json" }
import pagesDocumentsCanvasData from "../documents/canvas-data/nl.json" with { type: "json" }
import pagesDocumentsCanvasExport from "../documents/canvas-export/nl.json" with { type: "json" }
import pagesDocumentsCanvasFrame from "../documents/canvas-frame/nl.json" with { type: "json" }
import pagesDocumentsCanvasPreview from "../documents/canvas-preview/nl.json" with { type: "json" }
import pagesEditorsMarkdownEditor from "../editors/markdown-editor/nl.json" with { type: "json" }
import pagesEditorsSlidesClipboard from "../editors/slides/clipboard/nl.json" with { type: "json" }
import pagesEditorsSlidesColors from "../editors/slides/colors/nl.json" with { type: "json" }
import pagesEditorsSlidesComments from "../editors/slides/comments/nl.json" with { type: "json" }
import pagesEditorsSlidesMenus from "../editors/slides/menus/nl.json" with { type: "json" }
import pagesEditorsSlides from "../editors/slides/nl.json" with { type: "json" }
import pagesEditorsSlidesPanel from "../editors/slides/panel/nl.json" with { type: "json" }
import pagesEditorsSlidesRail from "../editors/slides/rail/nl.json" with { type: "json" }
import pagesEditorsSlidesSelection from "../editors/slides/selection/nl.json" with { type: "json" }
import pagesEditorsTableEditor from "../editors/table-editor/nl.json" with { type: "json" }
import pagesEditorsWorkbook from "../editors/workbook/nl.json" with { type: "json" }
import pagesPanelsBrowserModuleTexts from "../panels/browser/module-texts/nl.json" with { type: "json" }
import pagesPanelsDock from "../panels/dock/nl.json" with { type: "json" }
import pagesPanelsGitModuleTexts from "../panels/git/module-texts/nl.json" with { type: "json" }
import pagesPanelsTerminalsModuleTexts from "../panels/terminals/module-texts/nl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesDraftsModuleTexts from "../panels/workspace-files/drafts/module-texts/nl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesItemMenuModuleTexts from "../panels/workspace-files/item-menu/module-texts/nl.json" with { type: "json" }
import pagesPanelsWorkspaceFilesModuleTexts from "../panels/workspace-files/module-texts/nl.json" with { type: "json" }
import pagesPartsAnnouncements from "../parts/announcements/nl.json" with { type: "json" }
import pagesPartsConnectors from "../parts/connectors/nl.json" with { type: "json" }
import pagesPartsDesktopCalls from "../parts/desktop-calls/nl.json" with { type: "json" }
import pagesPartsGeneratedInterface from "../parts/generated-interface/nl.json" with { type: "json" }
import pagesPartsInbox from "../parts/inbox/nl.json" with { type: "json" }
import pagesPartsLanding from "../parts/landing/nl.json" with { type: "json" }
import pagesPartsLinks from "../parts/links/nl.json" with { type: "json" }
import pagesPartsLiveAppHost from "../parts/live-app-host/nl.json" with { type: "json" }
import pagesPartsMarkdown from "../parts/markdown/nl.json" with { type: "json" }
import pagesPartsMeetingDiagnostics from "../parts/meeting-diagnostics/nl.json" with { type: "json" }
import pagesPartsPreviews from "../parts/previews/nl.json" with { type: "json" }
import pagesPartsSaving from "../parts/saving/nl.json" with { type: "json" }
import pagesPartsSchedules from "../parts/schedules/nl.json" with { type: "json" }
import pagesPartsSessionFiles from "../parts/session-files/nl.json" with { type: "json" }
import pagesPartsSharing from "../parts/sharing/nl.json" with { type: "json" }
import pagesPartsSidePanel from "../parts/side-panel/nl.json" with { type: "json" }
import pagesPartsWebApps from "../parts/web-apps/nl.json" with { type: "json" }
import pagesPlacesAgentsBuilder from "../places/agents/builder/nl.json" with { type: "json" }
import pagesPlacesAgents from "../places/agents/nl.json" with { type: "json" }
import pagesPlacesBotProjects from "../places/bot-projects/nl.json" with { type: "json" }
import pagesPlacesBotProjectsOverview from "../places/bot-projects/overview/nl.json" with { type: "json" }
import pagesPlacesBotProjectsRoom from "../places/bot-projects/room/nl.json" with { type: "json" }
import pagesPlacesBotProjectsTabs from "../places/bot-projects/tabs/nl.json" with { type: "json" }
import pagesPlacesBotsArchive from "../places/bots/archive/nl.json" with { type: "json" }
import pagesPlacesBotsBrowser from "../places/bots/browser/nl.json" with { type: "json" }
import pagesPlacesBotsDocuments from "../places/bots/documents/nl.json" with { type: "json" }
import pagesPlacesBotsNewBot from "../places/bots/new-bot/nl.json" with { type: "json" }
import pagesPlacesBotsPage from "../places/bots/page/nl.json" with { type: "json" }
import pagesPlacesBotsPanels from "../places/bots/panels/nl.json" with { type: "json" }
import pagesPlacesBotsProfile from "../places/bots/profile/nl.json" with { type: "json" }
import pagesPlacesBotsWorkspace from "../places/bots/workspace/nl.json" with { type: "json" }
import pagesPlacesChatNewChatWorkIntroduction from "../places/chat/new-chat/work-introduction/nl.json" with { type: "json" }
import pagesPlacesChat from "../places/chat/nl.json" with { type: "json" }
import pagesPlacesChatProjects from "../places/chat/projects/nl.json" with { type: "json" }
import pagesPlacesCodeHandoff from "../places/code/handoff/nl.json" with { type: "json" }
import pagesPlacesCodeHome from "../places/code/home/nl.json" with { type: "json" }
import pagesPlacesCodeLayout from "../places/code/layout/nl.json" with { type: "json" }
import pagesPlacesCode from "../places/code/nl.json" with { type: "json" }
import pagesPlacesCodeProjectPage from "../places/code/project-page/nl.json" with { type: "json" }
import pagesPlacesCodeSelfReview from "../places/code/self-review/nl.json" with { type: "json" }
import pagesPlacesCodeSessionPage from "../places/code/session-page/nl.json" with { type: "json" }
import pagesPlacesConnectorsDetail from "../places/connectors/detail/nl.json" with { type: "json" }
import pagesPlacesConnectors from "../places/connectors/nl.json" with { type: "json" }
import pagesPlacesCustomEmojis from "../places/custom-emojis/nl.json" with { type: "json" }
import pagesPlacesKnowledge from "../places/knowledge/nl.json" with { type: "json" }
import pagesPlacesLibraries from "../places/libraries/nl.json" with { type: "json" }
import pagesPlacesMeetingsChat from "../places/meetings/chat/nl.json" with { type: "json" }
import pagesPlacesMeetingsList from "../places/meetings/list/nl.json" with { type: "json" }
import pagesPlacesMeetings from "../places/meetings/nl.json" with { type: "json" }
import pagesPlacesMeetingsPage from "../places/meetings/page/nl.json" with { type: "json" }
import pagesPlacesMeetingsSeries from "../places/meetings/series/nl.json" with { type: "json" }
import pagesPlacesMeetingsSetup from "../places/meetings/setup/nl.json" with { type: "json" }
import pagesPlacesMemories from "../places/memories/nl.json" with { type: "json" }
import pagesPlacesPluginsLocal from "../places/plugins/local/nl.json" with { type: "json" }
import pagesPlacesPlugins from "../places/plugins/nl.json" with { type: "json" }
import pagesPlacesSettingsDictation from "../places/settings/dictation/nl.json" with { type: "json" }
import pagesPlacesSettingsLocalCoding from "../places/settings/local-coding/nl.json" with { type: "json" }
import pagesPlacesSettingsLocalCodingStorage from "../places/settings/local-coding/storage/nl.json" with { type: "json" }
import pagesPlacesSettingsMeetings from "../places/settings/meetings/nl.json" with { type: "json" }
import pagesPlacesSettings from "../places/settings/nl.json" with { type: "json" }
import pagesPlacesSettingsPersonalization from "../places/settings/personalization/nl.json" with { type: "json" }
import pagesPlacesSettingsSharedFolders from "../places/settings/shared-folders/nl.json" with { type: "json" }
import pagesPlacesSharedCanvases from "../places/shared-canvases/nl.json" with { type: "json" }
import pagesPlacesSkillsLocal from "../places/skills/local/nl.json" with { type: "json" }
import pagesPlacesSkills from "../places/skills/nl.json" with { type: "json" }
import pagesPlacesTasks from "../places/tasks/nl.json" with { type: "json" }
import pagesPlacesWebApps from "../places/web-apps/nl.json" with { type: "json" }
import pagesServiceAccountDialogs from "../service/account/dialogs/nl.json" with { type: "json" }
import pagesServiceAccountMenu from "../service/account/menu/nl.json" with { type: "json" }
import pagesServiceAccount from "../service/account/nl.json" with { type: "json" }
import pagesServiceAccountSignIn from "../service/account/sign-in/nl.json" with { type: "json" }
import pagesServiceKept from "../service/kept/nl.json" with { type: "json" }
import pagesServiceRoutes from "../service/routes/nl.json" with { type: "json" }
import pagesShellDeveloperTools from "../shell/developer-tools/nl.json" with { type: "json" }
import pagesShellFrame from "../shell/frame/nl.json" with { type: "json" }
import pagesShellPalette from "../shell/palette/nl.json" with { type: "json" }
import pagesShellSidebarBots from "../shell/sidebar/bots/nl.json" with { type: "json" }
import pagesShellSidebar from "../shell/sidebar/nl.json" with { type: "json" }
import pagesTalkApprovals from "../talk/approvals/nl.json" with { type: "json" }
import pagesTalkAsking from "../talk/asking/nl.json" with { type: "json" }
import pagesTalkAttachments from "../talk/attachments/nl.json" with { type: "json" }
import pagesTalkCanvasPanel from "../talk/canvas-panel/nl.json" with { type: "json" }
import pagesTalkChatActions from "../talk/chat-actions/nl.json" with { type: "json" }
import pagesTalkComposerAnnotations from "../talk/composer/annotations/nl.json" with { type: "json" }
import pagesTalkComposerEditor from "../talk/composer/editor/nl.json" with { type: "json" }
import pagesTalkComposer from "../talk/composer/nl.json" with { type: "json" }
import pagesTalkComposerVoice from "../talk/composer/voice/nl.json" with { type: "json" }
import pagesTalkConversation from "../talk/conversation/nl.json" with { type: "json" }
import pagesTalkFiles from "../talk/files/nl.json" with { type: "json" }
import pagesTalkKnowledge from "../talk/knowledge/nl.json" with { type: "json" }
import pagesTalkLiveApps from "../talk/live-apps/nl.json" with { type: "json" }
import pagesTalkLocalFolders from "../talk/local-folders/nl.json" with { type: "json" }
import pagesTalkMessagePartsCitations from "../talk/message-parts/citations/nl.json" with { type: "json" }
import pagesTalkMessageParts from "../talk/message-parts/nl.json" with { type: "json" }
import pagesTalkMessagePartsReferences from "../talk/message-parts/references/nl.json" with { type: "json" }
import pagesTalkMessages from "../talk/messages/nl.json" with { type: "json" }
import pagesTalkOpenCanvas from "../talk/open-canvas/nl.json" with { type: "json" }
import pagesTalkSteps from "../talk/steps/nl.json" with { type: "json" }
import pagesTalkThread from "../talk/thread/nl.json" with { type: "json" }
import pagesTalkUndo from "../talk/undo/nl.json" with { type: "json" }
import pagesTalkVoice from "../talk/voice/nl.json" with { type: "json" }
import pagesTalkWebApps from "../talk/web-apps/nl.json" with { type: "json" }
import pagesTalkWorkflows from "../talk/workflows/nl.json" with { type: "json" }
import sharedDesktopAccount from "#shared/desktop/account/nl.json" with { type: "json" }
import sharedDesktopAlerts from "#shared/desktop/alerts/nl.json" with { type: "json" }
import sharedDesktopCodeSettings from "#shared/desktop/code-settings/nl.json" with { type: "json" }
import sharedDesktopDictation from "#shared/desktop/dictation/nl.json" with { type: "json" }
import sharedDesktopFindBar from "#shared/desktop/find-bar/nl.json" with { type: "json" }
import sharedDesktopKeybindings from "#shared/desktop/keybindings/nl.json" with { type: "json" }
import sharedDesktopModulesBrowser from "#shared/desktop/modules/browser/nl.json" with { type: "json" }
import sharedDesktopNotifications from "#shared/desktop/notifications/nl.json" with { type: "json" }
import sharedDesktopRecording from "#shared/desktop/recording/nl.json" with { type: "json" }
import sharedDesktopShell from "#shared/desktop/shell/nl.json" with { type: "json" }
import sharedDesktopUpdates from "#shared/desktop/updates/nl.json" with { type: "json" }
import sharedI18nTextsCode from "#shared/i18n/texts/code/nl.json" with { type: "json" }
import sharedI18nTextsDesignSystem from "#shared/i18n/texts/design-system/nl.json" with { type: "json" }
import sharedI18nTextsFolderAccess from "#shared/i18n/texts/folder-access/nl.json" with { type: "json" }
import sharedI18nTextsMenus from "#shared/i18n/texts/menus/nl.json" with { type: "json" }
import { joinMessages } from "#shared/i18n/messages.ts"

/**
 * Builds the Dutch message catalogue by joining the nl.json files that sit beside the page folders
 * and under #shared into one default export. Each file is a static JSON import, so all of them
 * load before joinMessages runs, and a missing or malformed file stops the whole module from
 * loading rather than dropping one group of texts. Shorthand properties pass each catalogue under
 * its import name, which spells out its folder path: ../bots/asks/inbox/nl.json arrives as
 * pagesBotsAsksInbox. A folder therefore needs both its import and its entry here to take part.
 * The join happens once per module load, and importers share the result.
 */
export default joinMessages({
  pagesBaseCodeEditorWordsModuleTexts,
  pagesBaseDirectoryEditor,
  pagesBaseDownloads,
  pagesBotsAsksInbox,
  pagesBotsAsks,
  pagesBotsAsksProjects,
  pagesBotsDocuments,
  pagesBotsFacesNames,
  pagesBotsFaces,
  pagesBotsFacesPortrait,
  pagesBotsPostedPages,
  pagesBotsProjectsClient,
  pagesBotsProjectsRows,
  pagesBotsThreadApps,
  pagesBotsThread,
  pagesCodingComposer,
  pagesCodingDocks,
  pagesCodingDocksPullRequests,
  pagesCodingGoals,
  pagesCodingLiveApps,
  pagesCodingLoops,
  pagesCodingProjectSetupDialog,
  pagesCodingProjectSetupPlacement,
  pagesCodingProjectSetupRepositories,
  pagesCodingProjectsAvatars,
  pagesCodingProjects,
  pagesCodingSessionLists,
  pagesCodingThread,
  pagesDocumentsCanvasData,
  pagesDocumentsCanvasExport,
  pagesDocumentsCanvasFrame,
  pagesDocumentsCanvasPreview,
  pagesEditorsMarkdownEditor,
  pagesEditorsSlidesClipboard,
  pagesEditorsSlidesColors,
  pagesEditorsSlidesComments,
  pagesEditorsSlidesMenus,
  pagesEditorsSlides,
  pagesEditorsSlidesPanel,
  pagesEditorsSlidesRail,
  pagesEditorsSlidesSelection,
  pagesEditorsTableEditor,
  pagesEditorsWorkbook,
  pagesPanelsBrowserModuleTexts,
  pagesPanelsDock,
  pagesPanelsGitModuleTexts,
  pagesPanelsTerminalsModuleTexts,
  pagesPanelsWorkspaceFilesDraftsModuleTexts,
  pagesPanelsWorkspaceFilesItemMenuModuleTexts,
  pagesPanelsWorkspaceFilesModuleTexts,
  pagesPartsAnnouncements,
  pagesPartsConnectors,
  pagesPartsDesktopCalls,
  pagesPartsGeneratedInterface,
  pagesPartsInbox,
  pagesPartsLanding,
  pagesPartsLinks,
  pagesPartsLiveAppHost,
  pagesPartsMarkdown,
  pagesPartsMeetingDiagnostics,
  pagesPartsPreviews,
  pagesPartsSaving,
  pagesPartsSchedules,
  pagesPartsSessionFiles,
  pagesPartsSharing,
  pagesPartsSidePanel,
  pagesPartsWebApps,
  pagesPlacesAgentsBuilder,
  pagesPlacesAgents,
  pagesPlacesBotProjects,
  pagesPlacesBotProjectsOverview,
  pagesPlacesBotProjectsRoom,
  pagesPlacesBotProjectsTabs,
  pagesPlacesBotsArchive,
  pagesPlacesBotsBrowser,
  pagesPlacesBotsDocuments,
  pagesPlacesBotsNewBot,
  pagesPlacesBotsPage,
  pagesPlacesBotsPanels,
  pagesPlacesBotsProfile,
  pagesPlacesBotsWorkspace,
  pagesPlacesChatNewChatWorkIntroduction,
  pagesPlacesChat,
  pagesPlacesChatProjects,
  pagesPlacesCodeHandoff,
  pagesPlacesCodeHome,
  pagesPlacesCodeLayout,
  pagesPlacesCode,
  pagesPlacesCodeProjectPage,
  pagesPlacesCodeSelfReview,
  pagesPlacesCodeSessionPage,
  pagesPlacesConnectorsDetail,
  pagesPlacesConnectors,
  pagesPlacesCustomEmojis,
  pagesPlacesKnowledge,
  pagesPlacesLibraries,
  pagesPlacesMeetingsChat,
  pagesPlacesMeetingsList,
  pagesPlacesMeetings,
  pagesPlacesMeetingsPage,
  pagesPlacesMeetingsSeries,
  pagesPlacesMeetingsSetup,
  pagesPlacesMemories,
  pagesPlacesPluginsLocal,
  pagesPlacesPlugins,
  pagesPlacesSettingsDictation,
  pagesPlacesSettingsLocalCoding,
  pagesPlacesSettingsLocalCodingStorage,
  pagesPlacesSettingsMeetings,
  pagesPlacesSettings,
  pagesPlacesSettingsPersonalization,
  pagesPlacesSettingsSharedFolders,
  pagesPlacesSharedCanvases,
  pagesPlacesSkillsLocal,
  pagesPlacesSkills,
  pagesPlacesTasks,
  pagesPlacesWebApps,
  pagesServiceAccountDialogs,
  pagesServiceAccountMenu,
  pagesServiceAccount,
  pagesServiceAccountSignIn,
  pagesServiceKept,
  pagesServiceRoutes,
  pagesShellDeveloperTools,
  pagesShellFrame,
  pagesShellPalette,
  pagesShellSidebarBots,
  pagesShellSidebar,
  pagesTalkApprovals,
  pagesTalkAsking,
  pagesTalkAttachments,
  pagesTalkCanvasPanel,
  pagesTalkChatActions,
  pagesTalkComposerAnnotations,
  pagesTalkComposerEditor,
  pagesTalkComposer,
  pagesTalkComposerVoice,
  pagesTalkConversation,
  pagesTalkFiles,
  pagesTalkKnowledge,
  pagesTalkLiveApps,
  pagesTalkLocalFolders,
  pagesTalkMessagePartsCitations,
  pagesTalkMessageParts,
  pagesTalkMessagePartsReferences,
  pagesTalkMessages,
  pagesTalkOpenCanvas,
  pagesTalkSteps,
  pagesTalkThread,
  pagesTalkUndo,
  pagesTalkVoice,
  pagesTalkWebApps,
  pagesTalkWorkflows,
  sharedDesktopAccount,
  sharedDesktopAlerts,
  sharedDesktopCodeSettings,
  sharedDesktopDictation,
  sharedDesktopFindBar,
  sharedDesktopKeybindings,
  sharedDesktopModulesBrowser,
  sharedDesktopNotifications,
  sharedDesktopRecording,
  sharedDesktopShell,
  sharedDesktopUpdates,
  sharedI18nTextsCode,
  sharedI18nTextsDesignSystem,
  sharedI18nTextsFolderAccess,
  sharedI18nTextsMenus
})
