export { Reporting, type ReportingOptions } from "./Reporting.ts"
export { reportingRpcs } from "./rpc.ts"
export { readReportingOptions } from "./readReportingOptions.ts"
