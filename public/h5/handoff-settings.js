/** Where the hand-off page stands, whom it trusts and whom it asks. Each deployment has its own. */
window.handoffSettings = {
  origin: 'https://www.qova.example',
  apiOrigin: 'https://api.qova.example',
  trustedReferrers: ['https://www.qova.example'],
  /** A page served from here asks its own origin, and trusts the site of the tests. */
  test: { origin: 'https://test.qova.example', site: 'test-www.qova.example' },
}
