/** The makers' own people all read English. Here, no other page carries these texts. */
export const DEFAULT_INTERNAL_REPORT_MESSAGES = {
  picker: {
    hint: "Click what went wrong. By keyboard: Tab for the next thing, arrow up and down for a larger or smaller one, Enter to pick, Escape to leave.",
    label: "Report a problem"
  },
  dialog: {
    title: "Report a problem",
    explanation:
      "It goes to the makers of Oska, with the page you are on and the latest errors. What you have typed in fields is not in it.",
    description: "What went wrong?",
    picture: "The window, with a frame around what you picked",
    attach: "Send the picture",
    pictureTooLarge: "The picture is too large to be sent.",
    pictureFailed: "There is no picture: the window could not be drawn.",
    cancel: "Cancel",
    send: "Send"
  },
  result: {
    sent: "Thank you, the report has arrived",
    tooLarge: "The report is too large. Send it without the picture.",
    failed: "The report was not sent. Try again."
  }
}
