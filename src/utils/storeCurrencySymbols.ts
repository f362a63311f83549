/** The currency signs of prices. Each dollar shows its country, and so does each pound except the British one. */
const TABLE = `
AED د.إ;AFN ؋;ALL L;AMD ֏;AOA Kz;ARS AR$;AUD A$;AWG Afl.;AZN ₼;BAM KM;BBD BB$;BDT ৳;BHD .د.ب;BIF FBu;
BMD BM$;BND B$;BOB Bs;BRL R$;BSD BS$;BTN Nu.;BWP P;BYN Br;BZD BZ$;CAD CA$;CDF FC;CHF Fr.;CLP CL$;CNY ¥;
COP CO$;CRC ₡;CUP CU$;CVE CV$;CZK Kč;DJF Fdj;DKK kr.;DOP RD$;DZD د.ج;EGP E£;ERN Nfk;ETB Br;EUR €;FJD FJ$;
FKP FK£;GBP £;GEL ₾;GHS GH₵;GIP GI£;GMD D;GNF FG;GTQ Q;GYD GY$;HKD HK$;HNL L;HTG G;HUF Ft;IDR Rp;ILS ₪;
INR ₹;IQD ع.د;IRR ﷼;ISK kr;JMD J$;JOD د.ا;JPY JP¥;KES KSh;KGS сом;KHR ៛;KMF CF;KPW ₩;KRW ₩;KWD د.ك;
KYD KY$;KZT ₸;LAK ₭;LBP L£;LKR Rs;LRD LR$;LSL L;LYD ل.د;MAD د.م.;MDL L;MGA Ar;MKD ден;MMK K;MNT ₮;
MOP MOP$;MRU UM;MUR Rs;MVR Rf;MWK MK;MXN MX$;MYR RM;MZN MT;NAD N$;NGN ₦;NIO C$;NOK kr;NPR रू;NZD NZ$;
OMR ر.ع.;PAB B/.;PEN S/;PGK K;PHP ₱;PKR Rs;PLN zł;PYG ₲;QAR ر.ق;RON lei;RSD дин.;RUB ₽;RWF FRw;
SAR ر.س.;SBD SI$;SCR SR;SDG ج.س.;SEK kr;SGD S$;SHP SH£;SLE Le;SOS Sh;SRD SR$;SSP SS£;STN Db;SYP SY£;
SZL E;THB ฿;TJS SM;TMT m;TND د.ت;TOP T$;TRY ₺;TTD TT$;TWD NT$;TZS TSh;UAH ₴;UGX USh;USD US$;UYU UY$;
UZS сўм;VES Bs.;VND ₫;VUV VT;WST WS$;XAF FCFA;XCD EC$;XCG Cg;XOF F\u202FCFA;XPF ₣;YER ر.ي;ZAR R;ZMW ZK;ZWG ZiG`

/**
 * Trimming drops the line break after the opening backtick, and the split takes the semicolon
 * along with a line break behind it, so a new line doesn't end up in a code. In a row the first
 * three characters are the code and the fourth, a space, is skipped: "BWP P" gives "BWP" → "P".
 * The last row must stay without a semicolon, or an empty code would enter the map.
 */
export const storeCurrencySymbols: ReadonlyMap<string, string> = new Map(
  TABLE.trim()
    .split(/;\n?/)
    .map((row) => [row.slice(0, 3), row.slice(4)]),
)
