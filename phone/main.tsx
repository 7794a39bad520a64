import { createRoot } from 'react-dom/client';
import './phone.css';
import { Phone } from './phone';
import { PhoneView } from './phone_view';

const element = document.querySelector('#phone');
if (!element) throw new Error('The page has no place for the phone');

const phone = new Phone();
if (phone.name) document.title = `${phone.name} · 禾苗册`;

// A launch link of the app may have brought the browser here. It opens the app once.
const link = new URLSearchParams(location.search);
if (link.has('biztype')) {
  phone.broadcasts.openLink(Object.fromEntries(link));
  history.replaceState(null, '', '/');
}
createRoot(element).render(<PhoneView phone={phone} />);
