/** The weeks of the chart, from Monday to Sunday in the phone's time. */

export interface ChartWeek {
  year: number
  /** Week 1 has the year's first Thursday. */
  weekNum: number
  /** 0 is this week, 1 the one before. */
  offset: number
  /** "02.09-02.15" */
  dateRange: string
}

const FIRST_MONDAY = new Date(2026, 1, 9)
const DAY = 86_400_000

const addDays = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)

const twoDigits = (value: number) => String(value).padStart(2, '0')
const shortDate = (date: Date) => `${twoDigits(date.getMonth() + 1)}.${twoDigits(date.getDate())}`

/** Returns a week's number and year. The year is that of its Thursday, as most of the week's days are in it. */
function calendarWeek(monday: Date): Pick<ChartWeek, 'year' | 'weekNum'> {
  const thursday = addDays(monday, 3)
  const year = thursday.getFullYear()
  // UTC, where all days are equally long
  const dayOfYear =
    (Date.UTC(year, thursday.getMonth(), thursday.getDate()) - Date.UTC(year, 0)) / DAY
  return { year, weekNum: Math.floor(dayOfYear / 7) + 1 }
}

/** Returns the newest week first, and none before the chart began. */
export function chartWeeks(now = new Date()): ChartWeek[] {
  const weeks: ChartWeek[] = []
  let monday = addDays(now, -((now.getDay() + 6) % 7))
  while (monday >= FIRST_MONDAY) {
    weeks.push({
      ...calendarWeek(monday),
      offset: weeks.length,
      dateRange: `${shortDate(monday)}-${shortDate(addDays(monday, 6))}`,
    })
    monday = addDays(monday, -7)
  }
  return weeks
}
