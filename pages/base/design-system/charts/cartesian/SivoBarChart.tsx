/*
 * Passes everything on to `CartesianChart`; `variant` comes after the spread, so "bar" wins.
 */
import { CartesianChart, type CartesianChartProps } from "./CartesianChart.tsx"

export function SivoBarChart(props: CartesianChartProps) {
  return <CartesianChart {...props} variant="bar" />
}
