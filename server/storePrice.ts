/** Returns a price as the phone's store shows it: in yuan in China, in US dollars everywhere else. */
export function storePrice(price: number, region: string) {
  if (region === 'CN') {
    return { amount: price, currency: 'CNY', locale: 'zh-CN', formatted: `¥${price.toFixed(2)}` }
  }
  const amount = Math.round(price / 7) + 0.99
  return { amount, currency: 'USD', locale: 'en-US', formatted: `US$${amount.toFixed(2)}` }
}
