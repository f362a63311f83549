/** Names of regions in languages that not every browser knows. */
import type { Locale } from '@/locales/translate'

/**
 * The position of a code here is the position of its name in every list below. A region has to be
 * added, moved or removed at the same place in all of them, or names shift to the wrong regions.
 */
const letters = 'HK MO TW US EG FR ES IT GB DE BR MY ID PH SG TH JP KR VN IN PT SA AE'.split(' ')

const names: Partial<Record<Locale, string>> = {
  my: 'ဟောင်ကောင်|မကာအို|ထိုင်ဝမ်|အမေရိကန်|အီဂျစ်|ပြင်သစ်|စပိန်|အီတလီ|ဗြိတိန်|ဂျာမနီ|ဘရာဇီး|မလေးရှား|အင်ဒိုနီးရှား|ဖိလစ်ပိုင်|စင်ကာပူ|ထိုင်း|ဂျပန်|တောင်ကိုရီးယား|ဗီယက်နမ်|အိန္ဒိယ|ပေါ်တူဂီ|ဆော်ဒီအာရေဗျ|အာရပ်စော်ဘွားများ',
  km: 'ហុងកុង|ម៉ាកាវ|តៃវ៉ាន់|សហរដ្ឋអាមេរិក|អេហ្ស៊ីប|បារាំង|អេស្ប៉ាញ|អ៊ីតាលី|ចក្រភពអង់គ្លេស|អាល្លឺម៉ង់|ប្រេស៊ីល|ម៉ាឡេស៊ី|ឥណ្ឌូណេស៊ី|ហ្វីលីពីន|សិង្ហបុរី|ថៃ|ជប៉ុន|កូរ៉េខាងត្បូង|វៀតណាម|ឥណ្ឌា|ព័រទុយហ្គាល់|អារ៉ាប៊ីសាអូឌីត|អេមីរ៉ាតអារ៉ាប់រួម',
  lo: 'ຮົງກົງ|ມາເກົາ|ໄຕ້ຫວັນ|ສະຫະລັດອາເມຣິກາ|ອີຢິບ|ຝຣັ່ງ|ສະເປນ|ອີຕາລີ|ສະຫະລາດຊະອານາຈັກ|ເຢຍລະມັນ|ບຣາຊິວ|ມາເລເຊຍ|ອິນໂດເນເຊຍ|ຟິລິບປິນ|ສິງກະໂປ|ໄທ|ຍີ່ປຸ່ນ|ເກົາຫຼີໃຕ້|ຫວຽດນາມ|ອິນເດຍ|ປອກຕຸຍການ|ຊາອຸດິອາຣາເບຍ|ສະຫະລັດອາຣັບເອມິເຣດ',
  fil: 'Hong Kong|Macau|Taiwan|Estados Unidos|Egypt|France|Spain|Italy|United Kingdom|Germany|Brazil|Malaysia|Indonesia|Pilipinas|Singapore|Thailand|Japan|Timog Korea|Vietnam|India|Portugal|Saudi Arabia|United Arab Emirates',
}

/**
 * "PT" is at index 20, which gives "Portugal" for `fil`. An unlisted region has index -1 and an
 * unlisted locale has no text, so both give undefined and `regionName` asks the browser instead.
 */
export const knownRegionName = (locale: Locale, region: string): string | undefined =>
  names[locale]?.split('|')[letters.indexOf(region)]
