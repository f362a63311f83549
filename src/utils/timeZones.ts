/** The time zones of the form Area/Location, each followed by its other names (IANA, release 2026d). */
const timeZoneAliases = `
  Africa/Abidjan=Africa/Accra=Africa/Bamako=Africa/Banjul=Africa/Conakry=Africa/Dakar=Africa/Freetown=Africa/Lome=Africa/Nouakchott=Africa/Ouagadougou=Africa/Timbuktu=Atlantic/Reykjavik=Atlantic/St_Helena
  Africa/Algiers Africa/Bissau Africa/Cairo Africa/Casablanca Africa/Ceuta Africa/El_Aaiun
  Africa/Johannesburg=Africa/Maseru=Africa/Mbabane Africa/Juba Africa/Khartoum
  Africa/Lagos=Africa/Bangui=Africa/Brazzaville=Africa/Douala=Africa/Kinshasa=Africa/Libreville=Africa/Luanda=Africa/Malabo=Africa/Niamey=Africa/Porto-Novo
  Africa/Maputo=Africa/Blantyre=Africa/Bujumbura=Africa/Gaborone=Africa/Harare=Africa/Kigali=Africa/Lubumbashi=Africa/Lusaka
  Africa/Monrovia
  Africa/Nairobi=Africa/Addis_Ababa=Africa/Asmara=Africa/Asmera=Africa/Dar_es_Salaam=Africa/Djibouti=Africa/Kampala=Africa/Mogadishu=Indian/Antananarivo=Indian/Comoro=Indian/Mayotte
  Africa/Ndjamena Africa/Sao_Tome Africa/Tripoli Africa/Tunis Africa/Windhoek
  America/Adak=America/Atka=US/Aleutian America/Anchorage=US/Alaska America/Araguaina
  America/Argentina/Buenos_Aires=America/Buenos_Aires
  America/Argentina/Catamarca=America/Argentina/ComodRivadavia=America/Catamarca
  America/Argentina/Cordoba=America/Cordoba=America/Rosario America/Argentina/Jujuy=America/Jujuy
  America/Argentina/La_Rioja America/Argentina/Mendoza=America/Mendoza
  America/Argentina/Rio_Gallegos America/Argentina/Salta America/Argentina/San_Juan
  America/Argentina/San_Luis America/Argentina/Tucuman America/Argentina/Ushuaia America/Asuncion
  America/Bahia America/Bahia_Banderas America/Barbados America/Belem America/Belize
  America/Boa_Vista America/Bogota America/Boise America/Cambridge_Bay America/Campo_Grande
  America/Cancun America/Caracas America/Cayenne America/Chicago=US/Central America/Chihuahua
  America/Ciudad_Juarez America/Costa_Rica America/Coyhaique America/Cuiaba America/Danmarkshavn
  America/Dawson America/Dawson_Creek America/Denver=America/Shiprock=US/Mountain
  America/Detroit=US/Michigan America/Edmonton=America/Yellowknife=Canada/Mountain America/Eirunepe
  America/El_Salvador America/Fort_Nelson America/Fortaleza America/Glace_Bay America/Goose_Bay
  America/Grand_Turk America/Guatemala America/Guayaquil America/Guyana
  America/Halifax=Canada/Atlantic America/Havana America/Hermosillo
  America/Indiana/Indianapolis=America/Fort_Wayne=America/Indianapolis=US/East-Indiana
  America/Indiana/Knox=America/Knox_IN=US/Indiana-Starke America/Indiana/Marengo
  America/Indiana/Petersburg America/Indiana/Tell_City America/Indiana/Vevay
  America/Indiana/Vincennes America/Indiana/Winamac America/Inuvik
  America/Iqaluit=America/Pangnirtung America/Jamaica America/Juneau
  America/Kentucky/Louisville=America/Louisville America/Kentucky/Monticello America/La_Paz
  America/Lima America/Los_Angeles=US/Pacific America/Maceio America/Managua
  America/Manaus=Brazil/West America/Martinique America/Matamoros America/Mazatlan=Mexico/BajaSur
  America/Menominee America/Merida America/Metlakatla America/Mexico_City=Mexico/General
  America/Miquelon America/Moncton America/Monterrey America/Montevideo America/New_York=US/Eastern
  America/Nome America/Noronha=Brazil/DeNoronha America/North_Dakota/Beulah
  America/North_Dakota/Center America/North_Dakota/New_Salem America/Nuuk=America/Godthab
  America/Ojinaga America/Panama=America/Atikokan=America/Cayman=America/Coral_Harbour
  America/Paramaribo America/Phoenix=America/Creston=US/Arizona America/Port-au-Prince
  America/Porto_Velho
  America/Puerto_Rico=America/Anguilla=America/Antigua=America/Aruba=America/Blanc-Sablon=America/Curacao=America/Dominica=America/Grenada=America/Guadeloupe=America/Kralendijk=America/Lower_Princes=America/Marigot=America/Montserrat=America/Port_of_Spain=America/St_Barthelemy=America/St_Kitts=America/St_Lucia=America/St_Thomas=America/St_Vincent=America/Tortola=America/Virgin
  America/Punta_Arenas America/Rankin_Inlet America/Recife America/Regina=Canada/Saskatchewan
  America/Resolute America/Rio_Branco=America/Porto_Acre=Brazil/Acre America/Santarem
  America/Santiago=Chile/Continental America/Santo_Domingo America/Sao_Paulo=Brazil/East
  America/Scoresbysund America/Sitka America/St_Johns=Canada/Newfoundland America/Swift_Current
  America/Tegucigalpa America/Thule
  America/Tijuana=America/Ensenada=America/Santa_Isabel=Mexico/BajaNorte
  America/Toronto=America/Montreal=America/Nassau=America/Nipigon=America/Thunder_Bay=Canada/Eastern
  America/Vancouver=Canada/Pacific America/Whitehorse=Canada/Yukon
  America/Winnipeg=America/Rainy_River=Canada/Central America/Yakutat Antarctica/Casey
  Antarctica/Davis Antarctica/Macquarie Antarctica/Mawson Antarctica/Palmer Antarctica/Rothera
  Antarctica/Troll Antarctica/Vostok Asia/Almaty Asia/Amman Asia/Anadyr Asia/Aqtau Asia/Aqtobe
  Asia/Ashgabat=Asia/Ashkhabad Asia/Atyrau Asia/Baghdad Asia/Baku
  Asia/Bangkok=Asia/Phnom_Penh=Asia/Vientiane=Indian/Christmas Asia/Barnaul Asia/Beirut Asia/Bishkek
  Asia/Chita Asia/Colombo Asia/Damascus Asia/Dhaka=Asia/Dacca Asia/Dili
  Asia/Dubai=Asia/Muscat=Indian/Mahe=Indian/Reunion Asia/Dushanbe Asia/Famagusta Asia/Gaza
  Asia/Hebron Asia/Ho_Chi_Minh=Asia/Saigon Asia/Hong_Kong Asia/Hovd Asia/Irkutsk Asia/Jakarta
  Asia/Jayapura Asia/Jerusalem=Asia/Tel_Aviv Asia/Kabul Asia/Kamchatka Asia/Karachi
  Asia/Kathmandu=Asia/Katmandu Asia/Khandyga Asia/Kolkata=Asia/Calcutta Asia/Krasnoyarsk
  Asia/Kuching=Asia/Brunei Asia/Macau=Asia/Macao Asia/Magadan Asia/Makassar=Asia/Ujung_Pandang
  Asia/Manila Asia/Nicosia=Europe/Nicosia Asia/Novokuznetsk Asia/Novosibirsk Asia/Omsk Asia/Oral
  Asia/Pontianak Asia/Pyongyang Asia/Qatar=Asia/Bahrain Asia/Qostanay Asia/Qyzylorda
  Asia/Riyadh=Antarctica/Syowa=Asia/Aden=Asia/Kuwait Asia/Sakhalin Asia/Samarkand Asia/Seoul
  Asia/Shanghai=Asia/Chongqing=Asia/Chungking=Asia/Harbin Asia/Singapore=Asia/Kuala_Lumpur
  Asia/Srednekolymsk Asia/Taipei Asia/Tashkent Asia/Tbilisi Asia/Tehran Asia/Thimphu=Asia/Thimbu
  Asia/Tokyo Asia/Tomsk Asia/Ulaanbaatar=Asia/Choibalsan=Asia/Ulan_Bator Asia/Urumqi=Asia/Kashgar
  Asia/Ust-Nera Asia/Vladivostok Asia/Yakutsk Asia/Yangon=Asia/Rangoon=Indian/Cocos
  Asia/Yekaterinburg Asia/Yerevan Atlantic/Azores Atlantic/Bermuda Atlantic/Canary
  Atlantic/Cape_Verde Atlantic/Faroe=Atlantic/Faeroe Atlantic/Madeira Atlantic/South_Georgia
  Atlantic/Stanley Australia/Adelaide=Australia/South Australia/Brisbane=Australia/Queensland
  Australia/Broken_Hill=Australia/Yancowinna Australia/Darwin=Australia/North Australia/Eucla
  Australia/Hobart=Australia/Currie=Australia/Tasmania Australia/Lindeman
  Australia/Lord_Howe=Australia/LHI Australia/Melbourne=Australia/Victoria
  Australia/Perth=Australia/West Australia/Sydney=Australia/ACT=Australia/Canberra=Australia/NSW
  Etc/GMT=Etc/GMT+0=Etc/GMT-0=Etc/GMT0=Etc/Greenwich=GMT Etc/GMT+1 Etc/GMT+10 Etc/GMT+11 Etc/GMT+12
  Etc/GMT+2 Etc/GMT+3 Etc/GMT+4 Etc/GMT+5 Etc/GMT+6 Etc/GMT+7 Etc/GMT+8 Etc/GMT+9 Etc/GMT-1
  Etc/GMT-10 Etc/GMT-11 Etc/GMT-12 Etc/GMT-13 Etc/GMT-14 Etc/GMT-2 Etc/GMT-3 Etc/GMT-4 Etc/GMT-5
  Etc/GMT-6 Etc/GMT-7 Etc/GMT-8 Etc/GMT-9 Etc/UTC=Etc/UCT=Etc/Universal=Etc/Zulu=UTC Europe/Andorra
  Europe/Astrakhan Europe/Athens
  Europe/Belgrade=Europe/Ljubljana=Europe/Podgorica=Europe/Sarajevo=Europe/Skopje=Europe/Zagreb
  Europe/Berlin=Arctic/Longyearbyen=Atlantic/Jan_Mayen=Europe/Copenhagen=Europe/Oslo=Europe/Stockholm
  Europe/Brussels=Europe/Amsterdam=Europe/Luxembourg Europe/Bucharest Europe/Budapest
  Europe/Chisinau=Europe/Tiraspol Europe/Dublin Europe/Gibraltar Europe/Helsinki=Europe/Mariehamn
  Europe/Istanbul=Asia/Istanbul Europe/Kaliningrad Europe/Kirov
  Europe/Kyiv=Europe/Kiev=Europe/Uzhgorod=Europe/Zaporozhye Europe/Lisbon
  Europe/London=Europe/Belfast=Europe/Guernsey=Europe/Isle_of_Man=Europe/Jersey Europe/Madrid
  Europe/Malta Europe/Minsk Europe/Moscow Europe/Paris=Europe/Monaco Europe/Prague=Europe/Bratislava
  Europe/Riga Europe/Rome=Europe/San_Marino=Europe/Vatican Europe/Samara Europe/Saratov
  Europe/Simferopol Europe/Sofia Europe/Tallinn Europe/Tirane Europe/Ulyanovsk Europe/Vienna
  Europe/Vilnius Europe/Volgograd Europe/Warsaw Europe/Zurich=Europe/Busingen=Europe/Vaduz
  Indian/Chagos Indian/Maldives=Indian/Kerguelen Indian/Mauritius Pacific/Apia
  Pacific/Auckland=Antarctica/McMurdo=Antarctica/South_Pole Pacific/Bougainville Pacific/Chatham
  Pacific/Easter=Chile/EasterIsland Pacific/Efate Pacific/Fakaofo Pacific/Fiji Pacific/Galapagos
  Pacific/Gambier Pacific/Guadalcanal=Pacific/Pohnpei=Pacific/Ponape Pacific/Guam=Pacific/Saipan
  Pacific/Honolulu=Pacific/Johnston=US/Hawaii Pacific/Kanton=Pacific/Enderbury Pacific/Kiritimati
  Pacific/Kosrae Pacific/Kwajalein Pacific/Marquesas Pacific/Nauru Pacific/Niue Pacific/Norfolk
  Pacific/Noumea Pacific/Pago_Pago=Pacific/Midway=Pacific/Samoa=US/Samoa Pacific/Palau
  Pacific/Pitcairn
  Pacific/Port_Moresby=Antarctica/DumontDUrville=Pacific/Chuuk=Pacific/Truk=Pacific/Yap
  Pacific/Rarotonga Pacific/Tahiti
  Pacific/Tarawa=Pacific/Funafuti=Pacific/Majuro=Pacific/Wake=Pacific/Wallis Pacific/Tongatapu`

/**
 * Lookup from every listed name in lower case to the first name of its zone, in the table's
 * spelling: "us/aleutian" leads to "America/Adak". It starts empty, and being empty is also the
 * sign that the table hasn't been read yet, so nothing else may put entries in before `readZones`
 * runs. A `Map` finds only what was set; a plain object would also answer to inherited names such
 * as "constructor".
 */
const timeZoneAliasIndex = new Map<string, string>()

/**
 * Unpacks the table on two levels: blanks separate the zones, and `=` separates the names of one
 * zone. The first name of a group becomes the answer for the whole group, so the order within a
 * group matters, while the order of the groups doesn't. "America/Adak=America/Atka=US/Aleutian"
 * gives three entries that all lead to "America/Adak". To change the preferred name of a zone,
 * move it to the front.
 */
function readZones(): void {
  // The table's text begins with a line break, so without `trim` the first part would be an empty
  // string. It would be stored as a name of its own, and an empty input would then get an empty
  // answer instead of null. `\s+` takes a line break together with the indentation after it as one
  // separator, so lines can be wrapped anywhere between two groups, but never inside one.
  for (const zone of timeZoneAliases.trim().split(/\s+/)) {
    // A zone without other names has no `=` and gives a list of one, such as ["Africa/Algiers"].
    // The signs in "Etc/GMT+0" and "Etc/GMT-0" belong to the names and stay, because only `=`
    // splits.
    const names = zone.split('=')
    // The list includes the first name itself, so a preferred name is found too, whatever its
    // letter case. `names[0]` is there for each group because `split` with a separator returns at
    // least one part. A later `set` replaces an earlier one without notice: a name listed in two
    // groups would lead to the later group, so each name belongs in the table once.
    for (const name of names) timeZoneAliasIndex.set(name.toLowerCase(), names[0]!)
  }
}

/** "asia/calcutta" → "Asia/Kolkata"; null for a name that the server would not know. */
export function canonicalTimeZone(name: unknown): string | null {
  // The parameter is unknown on purpose: undefined, null or a number ends here, before `trim`
  // would throw on it. The caller gets the same null as for a name that isn't in the table, and
  // needs only one check for both.
  if (typeof name !== 'string') return null
  // The table is read at the first lookup with a string, so importing the module doesn't pay for
  // it. Reading it always leaves entries behind, so the size is above 0 from then on and the work
  // happens once. It runs without a pause, so no lookup can meet a half-filled index.
  if (timeZoneAliasIndex.size === 0) readZones()
  return timeZoneAliasIndex.get(name.trim().toLowerCase()) ?? null
}
