export const chatEvents = {
  /** The user has answered the questions of an answer. */
  ASK_USER_QUESTION_ANSWERED: "ask_user_question.answered",
  /** Somebody was asked whether the assistant may touch their files, and has answered. */
  COMPUTER_ACCESS_APPROVAL_PROMPT_DONE: "computer_access.approval_prompt.done",
  COMPUTER_ACCESS_APPROVAL_PROMPT_RENDERED: "computer_access.approval_prompt.rendered",
  COMPUTER_ACCESS_CONNECTION_WARNING_RENDERED: "computer_access.connection_warning.rendered",
  /** Somebody has shared a folder with a chat, or tried to. */
  COMPUTER_ACCESS_UPDATED: "computer_access.updated",
  COMPUTER_ACCESS_VIEWED: "computer_access.viewed",
  GUARDRAILS_LINK_CLICKED: "guardrails.link.clicked",
  MESSAGE_ZOOM_IMAGE: "message.image.zoomed",
  OPEN_CHAT: "chat.opened",
  /** A link of an answer was opened, or could not be. */
  OSKA_URI_COMMAND_DONE: "oska.uri_command.done",
  OSKA_WORK_TAB_INTRODUCTION_SHOW_ME_HOW: "oska.work_tab_introduction.show_me_how",
  KNOWLEDGE_INTRODUCTION_SLIDE_VIEWED: "knowledge.introduction_slide_viewed",
  KNOWLEDGE_ONBOARDING_STARTED: "knowledge.onboarding_started",
  KNOWLEDGE_VERSION_APPLY_CLICKED: "knowledge.version_apply_clicked",
  REFERENCE_CLICKED: "reference.clicked",
  RETRIED_ANSWER: "answer.retried",
  STARTING_EDIT_AFTER_ERROR: "answer.edit_after_error.started"
} as const
