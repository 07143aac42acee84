export const chatEvents = {
  /** The user has answered the questions of an answer. */
  ASK_USER_QUESTION_ANSWERED: "ask_user_question.answered",
  COMPUTER_ACCESS_CONNECTION_WARNING_RENDERED: "computer_access.connection_warning.rendered",
  COMPUTER_ACCESS_VIEWED: "computer_access.viewed",
  GUARDRAILS_LINK_CLICKED: "guardrails.link.clicked",
  MESSAGE_ZOOM_IMAGE: "message.image.zoomed",
  OPEN_CHAT: "chat.opened",
  /** A link of an answer was opened, or could not be. */
  OSKA_URI_COMMAND_DONE: "oska.uri_command.done",
  OSKA_WORK_TAB_INTRODUCTION_SHOW_ME_HOW: "oska.work_tab_introduction.show_me_how",
  REFERENCE_CLICKED: "reference.clicked",
  RETRIED_ANSWER: "answer.retried",
  STARTING_EDIT_AFTER_ERROR: "answer.edit_after_error.started"
} as const
