/*
 * Makes a P-256 key and a certificate signed with it, and returns both as PEM text. Own guards the
 * OpenSSL objects, so an exception on the way frees what was already made.
 */
#include "loopback/SelfSigned.h"

#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <memory>
#include <stdexcept>

namespace loopback {
namespace {

template <class T>
auto Own(T* object, void (*free)(T*)) {
    if (!object) throw std::runtime_error("a certificate could not be made");
    return std::unique_ptr<T, void (*)(T*)>(object, free);
}

template <class Write>
std::string Pem(Write write) {
    const auto memory = Own(BIO_new(BIO_s_mem()), BIO_vfree);
    write(memory.get());
    char* text = nullptr;
    // The text still belongs to the BIO; the returned string copies it before the BIO is freed.
    const size_t size = BIO_get_mem_data(memory.get(), &text);
    return {text, size};
}

}  // namespace

SelfSigned SelfSigned::Make() {
    constexpr long day = 24 * 60 * 60;
    const auto key = Own(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const auto certificate = Own(X509_new(), X509_free);
    // Clients that connect to an IP address compare it with this extension, not with the common
    // name.
    const auto address =
        Own(X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"), X509_EXTENSION_free);

    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("loopback"), -1, -1, 0);
    // The issuer equals the subject, which is what makes it self-signed.
    X509_set_issuer_name(certificate.get(), name);
    X509_set_version(certificate.get(), X509_VERSION_3);
    // Valid since yesterday, so a clock that is slightly behind doesn't reject it.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -day);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 30 * day);
    X509_set_pubkey(certificate.get(), key.get());
    X509_add_ext(certificate.get(), address.get(), -1);
    // Signed last, because the signature covers all the fields set above.
    if (!X509_sign(certificate.get(), key.get(), EVP_sha256())) throw std::runtime_error("signing has failed");

    return {Pem([&](BIO* out) { PEM_write_bio_PrivateKey(out, key.get(), nullptr, nullptr, 0, nullptr, nullptr); }),
            Pem([&](BIO* out) { PEM_write_bio_X509(out, certificate.get()); })};
}

}  // namespace loopback
