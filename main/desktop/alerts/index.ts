export { Alerts, type AlertResolution, type RaisedAlert } from "./Alerts.ts"
