/** What the agent finds in a run's folder, and what it leaves there. */
export const SPORLE_SESSIONS_INDEX_FILE = "sessions.json"
export const SPORLE_PREVIOUS_RUN_FILE = "previous-run.json"
export const SPORLE_REPORT_FILE = "report.json"
