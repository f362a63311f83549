/** Absent and empty values are left out. */
export function encodeQueryString(record?: object): string {
  return Object.entries(record ?? {})
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
    .join('&')
}
